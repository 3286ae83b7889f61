namespace Quillfen.Tallyvale;

/// <summary>A place on the board where an answer may be asked for: a cell or an exchange machine.</summary>
public abstract class BkTrayBase
{
    public enum AnswerState { NoAnswerHere, WaitForReco, WaitForRecoHelp, Done }

    public AnswerState m_AnswerState;
    public int m_NbFalseAnswer;

    /// <summary>The card that was last made here.</summary>
    public SceneObject? m_CreatedGOCard;

    /// <summary>What hops and shakes when this place is spoken of.</summary>
    protected abstract SceneObject? Face { get; }

    /// <summary>Says "here".</summary>
    public void DoBounceFx() => Face?.GetBelow<AutoBounce>()?.StartBounce();

    /// <summary>Says "no".</summary>
    public void DoNoNoFx() => Face?.GetBelow<AutoBounce>()?.StartNoNo();

    /// <summary>Says "write here", until it is switched off.</summary>
    public virtual void DoShine(bool on) { }
}
