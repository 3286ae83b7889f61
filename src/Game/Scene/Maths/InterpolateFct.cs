/*
 * Turns a moment of an animation into a value on an easing curve. Interpol picks the curve from a
 * table by its Equations number, and each curve can also be called directly. Curves in two parts
 * are joined by Halves from an ease-in and an ease-out, while the elastic and back families share
 * private helpers that take the period or the overshoot. Nothing is stored between calls, so a
 * result depends on the arguments alone.
 */
namespace Quillfen.Tallyvale.Maths;

/// <summary>
/// The easing curves of every animation. All take the elapsed time t, the start value b, the change c and the duration d,
/// which is above 0. Time outside the duration is not clamped: the curves run on.
/// </summary>
public static class InterpolateFct
{
    /// <summary>The numbers are fixed: settings name a curve by them.</summary>
    public enum Equations
    {
        /// <summary>
        /// Linear is 0, and each family after it takes four numbers in the order Out, In, InOut,
        /// OutIn. Interpol uses the number as an index into curves: CubicEaseIn is 10 and must stay
        /// at curves[10]. A new curve therefore goes at the end of both lists.
        /// </summary>
        Linear,
        QuadEaseOut, QuadEaseIn, QuadEaseInOut, QuadEaseOutIn,
        ExpoEaseOut, ExpoEaseIn, ExpoEaseInOut, ExpoEaseOutIn,
        CubicEaseOut, CubicEaseIn, CubicEaseInOut, CubicEaseOutIn,
        QuartEaseOut, QuartEaseIn, QuartEaseInOut, QuartEaseOutIn,
        QuintEaseOut, QuintEaseIn, QuintEaseInOut, QuintEaseOutIn,
        CircEaseOut, CircEaseIn, CircEaseInOut, CircEaseOutIn,
        SineEaseOut, SineEaseIn, SineEaseInOut, SineEaseOutIn,
        ElasticEaseOut, ElasticEaseIn, ElasticEaseInOut, ElasticEaseOutIn,
        BounceEaseOut, BounceEaseIn, BounceEaseInOut, BounceEaseOutIn,
        BackEaseOut, BackEaseIn, BackEaseInOut, BackEaseOutIn,
    }

    /// <summary>
    /// One signature for all curves lets them stand in the table and be handed to Halves.
    /// </summary>
    delegate float Curve(float t, float b, float c, float d);

    // In the order of the enumeration.
    static readonly Curve[] curves =
    [
        Linear,
        QuadEaseOut, QuadEaseIn, QuadEaseInOut, QuadEaseOutIn,
        ExpoEaseOut, ExpoEaseIn, ExpoEaseInOut, ExpoEaseOutIn,
        CubicEaseOut, CubicEaseIn, CubicEaseInOut, CubicEaseOutIn,
        QuartEaseOut, QuartEaseIn, QuartEaseInOut, QuartEaseOutIn,
        QuintEaseOut, QuintEaseIn, QuintEaseInOut, QuintEaseOutIn,
        CircEaseOut, CircEaseIn, CircEaseInOut, CircEaseOutIn,
        SineEaseOut, SineEaseIn, SineEaseInOut, SineEaseOutIn,
        ElasticEaseOut, ElasticEaseIn, ElasticEaseInOut, ElasticEaseOutIn,
        BounceEaseOut, BounceEaseIn, BounceEaseInOut, BounceEaseOutIn,
        BackEaseOut, BackEaseIn, BackEaseInOut, BackEaseOutIn,
    ];

    /// <summary>The value that a curve has at a time; 0 for an equation that does not exist.</summary>
    public static float Interpol(Equations equation, float t, float b, float c, float d) =>
        (uint)equation < curves.Length ? curves[(int)equation](t, b, c, d) : 0;

    public static float Linear(float t, float b, float c, float d) => c * t / d + b;

    /// <summary>
    /// With u = t / d this is c * u * (2 - u) + b, so half the time gives 0.75 of the change. After
    /// d the value falls again, back to b at 2 * d.
    /// </summary>
    public static float QuadEaseOut(float t, float b, float c, float d) => -c * (t / d) * (t / d - 2) + b;
    public static float QuadEaseIn(float t, float b, float c, float d) => c * Power(t / d, 2) + b;
    /// <summary>
    /// A quarter of the time gives an eighth of the change: QuadEaseIn at its half yields 0.25,
    /// taken of c / 2.
    /// </summary>
    public static float QuadEaseInOut(float t, float b, float c, float d) => Halves(QuadEaseIn, QuadEaseOut, t, b, c, d);
    public static float QuadEaseOutIn(float t, float b, float c, float d) => Halves(QuadEaseOut, QuadEaseIn, t, b, c, d);

    /// <summary>
    /// The power alone would end at 1 - 1/1024 of the change, so the exact end is returned when t
    /// equals d.
    /// </summary>
    public static float ExpoEaseOut(float t, float b, float c, float d) => t == d ? b + c : (float)(c * (1 - Math.Pow(2, -10 * t / d)) + b);
    /// <summary>
    /// Without the case for 0 the curve would start c / 1024 away from b. At t = d the power is 1
    /// and the end is exact.
    /// </summary>
    public static float ExpoEaseIn(float t, float b, float c, float d) => t == 0 ? b : (float)(c * Math.Pow(2, 10 * (t / d - 1)) + b);
    public static float ExpoEaseInOut(float t, float b, float c, float d) => Halves(ExpoEaseIn, ExpoEaseOut, t, b, c, d);
    public static float ExpoEaseOutIn(float t, float b, float c, float d) => Halves(ExpoEaseOut, ExpoEaseIn, t, b, c, d);

    /// <summary>
    /// t / d - 1 runs from -1 to 0 and its cube keeps the sign, hence the + 1. Half the time gives
    /// 1 - 0.125 = 0.875 of the change.
    /// </summary>
    public static float CubicEaseOut(float t, float b, float c, float d) => c * (Power(t / d - 1, 3) + 1) + b;
    public static float CubicEaseIn(float t, float b, float c, float d) => c * Power(t / d, 3) + b;
    public static float CubicEaseInOut(float t, float b, float c, float d) => Halves(CubicEaseIn, CubicEaseOut, t, b, c, d);
    public static float CubicEaseOutIn(float t, float b, float c, float d) => Halves(CubicEaseOut, CubicEaseIn, t, b, c, d);

    /// <summary>
    /// An even power loses the sign of t / d - 1, so the difference is negated here, unlike in the
    /// cubic and quintic curves. Half the time gives 0.9375.
    /// </summary>
    public static float QuartEaseOut(float t, float b, float c, float d) => -c * (Power(t / d - 1, 4) - 1) + b;
    public static float QuartEaseIn(float t, float b, float c, float d) => c * Power(t / d, 4) + b;
    public static float QuartEaseInOut(float t, float b, float c, float d) => Halves(QuartEaseIn, QuartEaseOut, t, b, c, d);
    public static float QuartEaseOutIn(float t, float b, float c, float d) => Halves(QuartEaseOut, QuartEaseIn, t, b, c, d);

    public static float QuintEaseOut(float t, float b, float c, float d) => c * (Power(t / d - 1, 5) + 1) + b;
    public static float QuintEaseIn(float t, float b, float c, float d) => c * Power(t / d, 5) + b;
    public static float QuintEaseInOut(float t, float b, float c, float d) => Halves(QuintEaseIn, QuintEaseOut, t, b, c, d);
    public static float QuintEaseOutIn(float t, float b, float c, float d) => Halves(QuintEaseOut, QuintEaseIn, t, b, c, d);

    public static float CircEaseOut(float t, float b, float c, float d) => (float)(c * Math.Sqrt(1 - Power(t / d - 1, 2)) + b);
    /// <summary>
    /// A quarter of a circle. Once t passes d the root's argument is negative and the result is
    /// NaN, so callers must keep t within the duration; CircEaseOutIn inherits this.
    /// </summary>
    public static float CircEaseIn(float t, float b, float c, float d) => (float)(-c * (Math.Sqrt(1 - Power(t / d, 2)) - 1) + b);
    public static float CircEaseInOut(float t, float b, float c, float d) => Halves(CircEaseIn, CircEaseOut, t, b, c, d);
    public static float CircEaseOutIn(float t, float b, float c, float d) => Halves(CircEaseOut, CircEaseIn, t, b, c, d);

    /// <summary>
    /// A quarter of a sine wave: half the time gives about 0.707 of the change, and 0.293 in
    /// SineEaseIn.
    /// </summary>
    public static float SineEaseOut(float t, float b, float c, float d) => (float)(c * Math.Sin(t / d * (Math.PI / 2)) + b);
    public static float SineEaseIn(float t, float b, float c, float d) => (float)(-c * Math.Cos(t / d * (Math.PI / 2)) + c + b);

    /// <summary>Not the usual curve: the animations are tuned to this one, which is fast first and slow in the middle.</summary>
    public static float SineEaseInOut(float t, float b, float c, float d) => SineEaseOutIn(t, b, c, d);
    /// <summary>
    /// SineEaseInOut returns this curve too, so a change here alters both.
    /// </summary>
    public static float SineEaseOutIn(float t, float b, float c, float d) => Halves(SineEaseOut, SineEaseIn, t, b, c, d);

    public static float ElasticEaseOut(float t, float b, float c, float d) => ElasticOut(t, b, c, d, ElasticPeriod);
    public static float ElasticEaseIn(float t, float b, float c, float d) => ElasticIn(t, b, c, d, ElasticPeriod);
    /// <summary>
    /// Each half runs at double speed, so the period is lengthened to 0.45 of a half, which is
    /// 0.225 of the whole duration.
    /// </summary>
    public static float ElasticEaseInOut(float t, float b, float c, float d) => Halves(
        static (t, b, c, d) => ElasticIn(t, b, c, d, ElasticPeriod * 1.5f),
        static (t, b, c, d) => ElasticOut(t, b, c, d, ElasticPeriod * 1.5f), t, b, c, d);
    public static float ElasticEaseOutIn(float t, float b, float c, float d) => Halves(ElasticEaseOut, ElasticEaseIn, t, b, c, d);

    /// <summary>
    /// Four parabolas that meet at the full change. As 7.5625 is 2.75 squared, the first arrives at
    /// 1 / 2.75 of the time, and the later ones dip back by 1/4, 1/16 and 1/64. Half the time falls
    /// in the second: 0.0156 + 0.75 = 0.766. The cases are tested in order, so each needs only its
    /// upper bound.
    /// </summary>
    public static float BounceEaseOut(float t, float b, float c, float d) => (t / d) switch
    {
        < 1 / 2.75f => c * (7.5625f * Power(t / d, 2)) + b,
        < 2 / 2.75f => c * (7.5625f * Power(t / d - 1.5f / 2.75f, 2) + 0.75f) + b,
        < 2.5f / 2.75f => c * (7.5625f * Power(t / d - 2.25f / 2.75f, 2) + 0.9375f) + b,
        _ => c * (7.5625f * Power(t / d - 2.625f / 2.75f, 2) + 0.984375f) + b,
    };

    /// <summary>
    /// Plays BounceEaseOut backwards and upside down. It passes 0 as the start so that b is added
    /// only once.
    /// </summary>
    public static float BounceEaseIn(float t, float b, float c, float d) => c - BounceEaseOut(d - t, 0, c, d) + b;
    public static float BounceEaseInOut(float t, float b, float c, float d) => Halves(BounceEaseIn, BounceEaseOut, t, b, c, d);
    public static float BounceEaseOutIn(float t, float b, float c, float d) => Halves(BounceEaseOut, BounceEaseIn, t, b, c, d);

    public static float BackEaseOut(float t, float b, float c, float d) => BackOut(t, b, c, d, Overshoot);
    public static float BackEaseIn(float t, float b, float c, float d) => BackIn(t, b, c, d, Overshoot);
    /// <summary>
    /// Each half covers only c / 2, so the larger overshoot, about 2.595, passes it by a fifth,
    /// which is again a tenth of the whole change.
    /// </summary>
    public static float BackEaseInOut(float t, float b, float c, float d) => Halves(
        static (t, b, c, d) => BackIn(t, b, c, d, Overshoot * 1.525f),
        static (t, b, c, d) => BackOut(t, b, c, d, Overshoot * 1.525f), t, b, c, d);
    public static float BackEaseOutIn(float t, float b, float c, float d) => Halves(BackEaseOut, BackEaseIn, t, b, c, d);

    /// <summary>Share of the duration that one swing takes.</summary>
    const float ElasticPeriod = 0.3f;

    /// <summary>How far the curve swings past its end: 1.70158 is a tenth of the change.</summary>
    const float Overshoot = 1.70158f;

    /// <summary>Half of the way along one curve, the other half along another, each at double speed.</summary>
    static float Halves(Curve first, Curve second, float t, float b, float c, float d) =>
        t < d / 2 ? first(2 * t, b, c / 2, d) : second(2 * t - d, b + c / 2, c / 2, d);

    /// <summary>
    /// A swing around the end value that dies down as 2 to the power of -10 * u. At u = 0 Swing
    /// gives -1, which cancels c and leaves b. At u = 1 a small rest would remain, so the end is
    /// returned exactly.
    /// </summary>
    static float ElasticOut(float t, float b, float c, float d, float period)
    {
        var u = t / d;
        return u == 1 ? b + c : (float)(c * Math.Pow(2, -10 * u) * Swing(u, period) + c + b);
    }

    /// <summary>
    /// ElasticOut mirrored in time and value: the swing grows around b and lands on b + c.
    /// </summary>
    static float ElasticIn(float t, float b, float c, float d, float period)
    {
        var u = t / d;
        return u == 1 ? b + c : (float)(-c * Math.Pow(2, 10 * (u - 1)) * Swing(u - 1, period) + b);
    }

    /// <summary>
    /// The shift by a quarter period makes this -1 at u = 0, which both elastic curves need to meet
    /// their ends. With a period of 0.3 it is 0 at 0.075 and 1 at 0.15.
    /// </summary>
    static double Swing(float u, float period) => Math.Sin((u - period / 4) * (2 * Math.PI) / period);

    static float BackOut(float t, float b, float c, float d, float overshoot)
    {
        var w = t / d - 1;
        // w runs from -1 to 0, where the bracket gives 0 and 1. Halfway, with the usual overshoot,
        // the value is already 1.088 of the change and then sinks back.
        return c * (w * w * ((overshoot + 1) * w + overshoot) + 1) + b;
    }

    static float BackIn(float t, float b, float c, float d, float overshoot)
    {
        var u = t / d;
        // Negative until u reaches overshoot / (overshoot + 1), about 0.63, so the value first
        // backs away from b: by 0.088 of the change at half time.
        return c * u * u * ((overshoot + 1) * u - overshoot) + b;
    }

    /// <summary>
    /// Multiplies exponent - 1 times, so the exponent must be at least 1; the curves pass 2 to 5.
    /// Odd exponents keep the sign of the value.
    /// </summary>
    static float Power(float value, int exponent)
    {
        var result = value;
        for (var i = 1; i < exponent; i++)
            result *= value;
        return result;
    }
}
