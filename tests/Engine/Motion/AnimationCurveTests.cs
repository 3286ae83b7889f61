namespace Quillfen.Engine.Tests;

public class AnimationCurveTests
{
    static readonly AnimationCurve hill = new((1, 2), (2, 6), (3, 6), (5, 0));

    [Theory]
    [InlineData(0, 2)] // held before the first key
    [InlineData(1, 2)]
    [InlineData(1.5f, 4)]
    [InlineData(2, 6)]
    [InlineData(2.5f, 6)] // no swing between equal keys
    [InlineData(5, 0)]
    [InlineData(9, 0)]
    public void A_curve_meets_its_keys_and_stands_still_beyond_them(float time, float value) => Assert.Equal(value, hill.Evaluate(time));

    [Fact]
    public void It_runs_without_a_kink_or_a_step()
    {
        var curve = new AnimationCurve((0, 0), (1, 1), (2, 5), (3, 6));
        var before = 0f;
        var speed = 0f;
        for (var time = 0.01f; time < 3; time += 0.01f)
        {
            var value = curve.Evaluate(time);
            Assert.InRange(value - before, 0, 0.07f);
            Assert.InRange(value - before - speed, -0.003f, 0.003f);
            (speed, before) = (value - before, value);
        }
    }

    [Fact]
    public void The_linear_curve_has_one_pace()
    {
        foreach (var share in new[] { 0, 0.1f, 0.5f, 0.9f, 1 })
            Assert.Equal(share, AnimationCurve.Linear.Evaluate(share), 1e-6f);
    }

    [Fact]
    public void Keys_out_of_order_are_refused() => Assert.Throws<ArgumentException>(() => new AnimationCurve((1, 0), (0, 1)));
}
