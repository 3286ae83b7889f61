/*
 * Runs the simple loader, which covers the picture with a growing shield and later frees it,
 * through one whole cycle. Two half-second clips move the shield, and the callbacks write into a
 * list, so the test sees both that they came and in which order.
 */
using System.Numerics;

namespace Quillfen.Tallyvale.Tests;

public sealed class ShieldTests : IDisposable
{
    readonly ShellGame shell = new();

    public void Dispose() => shell.Dispose();

    [Fact]
    public void The_plain_loader_closes_and_opens_its_shield_and_tells_both()
    {
        var told = new List<string>();
        var shield = new SceneObject("Shield") { new Sprite() };
        var loader = new GOLoader { m_Bouclier = shield, m_ActFadeIn = () => told.Add("covered"), m_ActFadeOut = () => told.Add("free") };
        shell.Game.Add(new("Loader")
        {
            new Animator(
                new AnimatorState("LoadAnimFI", new Clip().Scale("Shield", (0, Vector3.Zero), (0.5f, Vector3.One))),
                new AnimatorState("LoadFO", new Clip().Scale("Shield", (0, Vector3.One), (0.5f, new(2))))),
            loader,
            shield,
        });
        // The clip lasts 0.5 seconds: nothing may be told at 0.4, and "covered" must be there at
        // 0.6.
        shell.Game.Run(0.4);
        Assert.Empty(told);
        Assert.Equal(0.5f, shield.Get<Sprite>()!.Alpha);
        shell.Game.Run(0.2);
        Assert.Equal(["covered"], told);

        shell.Game.Load(SceneNames.Treasure);
        Camera.Main.Owner.Position = new(7, 0, -20);
        shell.Game.Step();
        // The loader outlives the change of scene and follows the new camera, one unit in front of
        // it: -20 becomes -19.
        Assert.Equal(new Vector3(7, 0, -19), loader.Owner.Position);

        loader.StartFadeOut();
        shell.Game.Run(0.45);
        Assert.InRange(shield.Get<Sprite>()!.Alpha, 0.125f, 0.2f); // fades as it grows
        shell.Game.Run(0.1);
        Assert.Equal(["covered", "free"], told);
        Assert.False(shield.Get<Sprite>()!.Enabled);
    }
}
