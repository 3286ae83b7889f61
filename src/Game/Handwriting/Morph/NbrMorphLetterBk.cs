namespace Quillfen.Tallyvale;

/// <summary>The clean digits: one for each prototype of the recogniser. A mirrored prototype has none of its own.</summary>
public sealed class NbrMorphLetterBk
{
    /// <summary>The bank that everyone reads; the first morph of a game fills it.</summary>
    public static NbrMorphLetterBk? Inst;

    public readonly List<NbrMorphLetterPto> m_LTargetLetter = [];

    // One test runs game after game, and not every one has content.
    Resources? readFrom;

    public void Start(NbrRecoLetterBk recoBank)
    {
        if (Inst?.readFrom == World.Current.Resources)
            return;
        CreateBkFromRecoBank_LL(recoBank);
        (Inst, readFrom) = (this, World.Current.Resources);
    }

    /// <summary>What a prototype turns into: a mirrored digit into the right one.</summary>
    public NbrMorphLetterPto? TargetOf(NbrRecoLetterPto letter)
    {
        var name = letter.m_IsInverted ? letter.m_Name[..^NbrRecoLetterPto.MirrorMark.Length] : letter.m_Name;
        return m_LTargetLetter.Find(target => target.m_Name == name);
    }

    void CreateBkFromRecoBank_LL(NbrRecoLetterBk recoBank)
    {
        foreach (var letter in recoBank.m_LLetter)
            if (!letter.m_IsInverted)
                m_LTargetLetter.Add(new(letter.m_Name));
    }
}
