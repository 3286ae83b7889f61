/*
 * Configures a copy of the curtain's rod template and reads back what it shows: the picture for
 * the units, the full rod of ten beside it and the marker for the power of ten. It then changes
 * single properties to see that the pictures follow without a new Configure.
 */
using System.Numerics;
using Autofac;

namespace Quillfen.Tallyvale.Tests;

public sealed class RodSpriteTests : IDisposable
{
    readonly ShellGame shell = new();
    readonly RodSprite rod;

    public RodSpriteTests() => rod = shell.World.Resources.Template("RodSquareLoading")!.Copy().Get<RodSprite>()!;

    public void Dispose() => shell.Dispose();

    /// <summary>
    /// Values below 1 are raised to 1. The marker stands at 0.7 + 0.5 * (shown - 1), so 13 gives
    /// 0.7 + 6 = 6.7.
    /// </summary>
    [Theory]
    [InlineData(-3, 1, false, "rod-1", 0.7f)]
    [InlineData(10, 10, false, "rod-10", 5.2f)]
    [InlineData(13, 13, true, "rod-3", 6.7f)]
    public void A_rod_shows_its_units_and_from_11_on_a_full_rod_beside_them(int value, int shown, bool hasTens, string picture, float marker)
    {
        rod.Configure(new RodConfig { Value = value, TenPow = 7, Alpha = 0.5f, Position = new(1, 2, 0) });
        Assert.Equal(shown, rod.Value);
        Assert.Equal(hasTens, rod.m_Rod10SpriteRenderer!.Owner.Active);
        Assert.EndsWith("/" + picture, rod.m_RodSpriteRenderer!.Picture);
        Assert.Equal(marker, rod.m_PowSpriteRenderer!.Owner.LocalPosition.Y, 0.001f);
        Assert.EndsWith("rod-power-1000", rod.m_PowSpriteRenderer.Picture);
        // Alpha reaches both rods but leaves the marker opaque.
        Assert.Equal((0.5f, 0.5f, 1), (rod.m_RodSpriteRenderer.Alpha, rod.m_Rod10SpriteRenderer.Alpha, rod.m_PowSpriteRenderer.Alpha));
        Assert.Equal(new Vector3(1, 2, 0), rod.Owner.Position);

        rod.SquareHead = true;
        Assert.EndsWith("/" + picture.Replace("rod-", "rod-square-"), rod.m_RodSpriteRenderer.Picture);
        // With a square head the marker stays at 0.7 whatever the value.
        Assert.Equal(0.7f, rod.m_PowSpriteRenderer.Owner.LocalPosition.Y);

        rod.TenPow = -1;
        Assert.Null(rod.m_PowSpriteRenderer.Picture);
    }
}
