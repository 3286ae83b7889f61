using static Quillfen.Tallyvale.Maths.InterpolateFct;

namespace Quillfen.Tallyvale.Tests;

public class EasingTests
{
    [Fact]
    public void Every_curve_leads_from_its_start_to_its_end()
    {
        foreach (var curve in Enum.GetValues<Equations>())
        {
            // An elastic band trembles a little before it is let go.
            var slack = curve.ToString().StartsWith("Elastic", StringComparison.Ordinal) ? 5f / 1024 : 0.0001f;
            Assert.Equal(3, Interpol(curve, 0, 3, 4, 2), slack);
            Assert.Equal(7, Interpol(curve, 2, 3, 4, 2), 0.0001f);
            if (curve.ToString().Contains("InOut") || curve.ToString().Contains("OutIn"))
                Assert.Equal(5, Interpol(curve, 1, 3, 4, 2), slack);
        }
    }

    [Theory]
    [InlineData(Equations.Linear, 0.25f, 0.25f)]
    [InlineData(Equations.QuadEaseOut, 0.25f, 0.4375f)]
    [InlineData(Equations.QuadEaseInOut, 0.25f, 0.125f)]
    [InlineData(Equations.QuadEaseOutIn, 0.25f, 0.375f)]
    [InlineData(Equations.ExpoEaseIn, 0.5f, 0.03125f)]
    [InlineData(Equations.CubicEaseIn, 0.5f, 0.125f)]
    [InlineData(Equations.QuartEaseOut, 0.5f, 0.9375f)]
    [InlineData(Equations.QuintEaseInOut, 0.25f, 0.015625f)]
    [InlineData(Equations.CircEaseIn, 0.6f, 0.2f)]
    [InlineData(Equations.SineEaseOut, 0.5f, 0.70710678f)]
    [InlineData(Equations.SineEaseInOut, 0.25f, 0.35355339f)] // the usual curve has 0.146 here
    [InlineData(Equations.SineEaseInOut, 0.75f, 0.64644661f)]
    [InlineData(Equations.ElasticEaseIn, 0, -1f / 2048)]
    [InlineData(Equations.ElasticEaseInOut, 0, 0.0000848f)]
    [InlineData(Equations.BounceEaseOut, 0.5f, 0.765625f)]
    [InlineData(Equations.BackEaseOut, 0.58f, 1.1f)]
    [InlineData(Equations.BackEaseIn, 0.42f, -0.1f)]
    [InlineData(Equations.BackEaseInOut, 0.25f, -0.0996819f)]
    [InlineData((Equations)41, 0.5f, 0)]
    [InlineData((Equations)(-1), 0.5f, 0)]
    public void Curves_pass_their_points(Equations curve, float time, float value) =>
        Assert.Equal(value, Interpol(curve, time, 0, 1, 1), 0.0001f + MathF.Abs(value) * 0.0005f);

    [Fact]
    public void Settings_know_the_curves_by_number() =>
        Assert.Equal((0, 5, 27, 40), ((int)Equations.Linear, (int)Equations.ExpoEaseOut, (int)Equations.SineEaseInOut, (int)Equations.BackEaseOutIn));
}
