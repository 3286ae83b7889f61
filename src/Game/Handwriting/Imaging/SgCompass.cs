/// <summary>Looks all round from one cell, and notes how far away a mask is in each direction. Nothing in the game uses this class.</summary>
public sealed class SgCompass
{
    public const int m_NbAngle = 32;

    /// <summary>By direction; the largest number there is where nothing was met.</summary>
    public float[] m_ADistance = new float[m_NbAngle];

    public float GetNbAngle() => m_NbAngle;

    /// <summary>In radians, from along the rows towards along the columns.</summary>
    public float GetAngle(int whichAngle) => 2 * whichAngle * MathF.PI / m_NbAngle;

    public float GetDist(int whichAngle) => m_ADistance[whichAngle];

    public P2i GetEndPnt(P2i _StartPnt, int whichAngle, float Dist) =>
        (P2i)Vector2.Round(Dist * new Vector2(MathF.Cos(GetAngle(whichAngle)), MathF.Sin(GetAngle(whichAngle))) + _StartPnt);

    public float DetectMaskOnALine(SgSignal<float> _Mask, P2i _StartPnt, P2i _EndPnt)
    {
        foreach (var cell in new SgParser(_StartPnt, _EndPnt, _Mask.GetRect2i()))
            if (_Mask.Get(cell) > 0)
                return P2i.Distance(_StartPnt, cell);
        return float.MaxValue;
    }

    public void ComputeCompass(SgSignal<float> _Mask, P2i _StartPnt, float Dist) =>
        m_ADistance = [.. Enumerable.Range(0, m_NbAngle).Select(angle => DetectMaskOnALine(_Mask, _StartPnt, GetEndPnt(_StartPnt, angle, Dist)))];
}
