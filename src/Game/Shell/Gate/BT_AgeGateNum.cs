using Quillfen.Tallyvale.Actions;
using Quillfen.Tallyvale.Localization.NbrUtil;
using Quillfen.Tallyvale.Maths;
using Quillfen.Tallyvale.Sound;
using Quillfen.Tallyvale.Utilities;
using static Quillfen.Tallyvale.Actions.Script;

namespace Quillfen.Tallyvale;

/// <summary>A digit of the gate. It counts when its little jump is over.</summary>
public sealed class BT_AgeGateNum : Touchable
{
    /// <summary>How many reactions of each character there are, from 0 to 10.</summary>
    public static readonly int[] ANumberReac = [0, 9, 4, 4, 5, 3, 5, 6, 4, 8, 6];

    public AgeGatePopUpNum? m_AgeGate;
    public int m_Value;

    /// <summary>The digit as children of the country write it.</summary>
    public readonly Sprite m_Glyph = new() { Pivot = new(0.5f) };

    readonly ActionManager mActManager = new();

    /// <summary>The sound of a reaction, or of the character's voice when names are allowed.</summary>
    public static string RandomFileName(int number, bool _AllowName)
    {
        var reactions = ANumberReac[number];
        var voices = _AllowName ? Voices(number) : [];
        var chosen = Chance.Whole(0, reactions + voices.Count);
        return chosen < reactions ? GetReacFileName(number, chosen + 1) : voices[chosen - reactions];
    }

    public static string GetReacFileName(int number, int reaction) => $"Sound/Characters/NUBO {number:00}_REAC {reaction:00}";

    public static string RandomFileNameVoice(int number)
    {
        var voices = Voices(number);
        return voices[Chance.Whole(0, voices.Count)];
    }

    /// <summary>Forgets a jump that was cut off, and follows the language.</summary>
    public void Init()
    {
        m_Glyph.Picture = NbrTexMgr.GetTexture(m_Value);
        mActManager.Clear();
        Owner.LocalScale = Vector3.One;
        SetDepth(0);
    }

    protected override void OnCreated() => m_AgeGate ??= Owner.GetAbove<AgeGatePopUpNum>();

    public override void ManualUpdate() => mActManager.Update();

    public override void OnTouchUp()
    {
        base.OnTouchUp();
        if (!m_AgeGate!.IsOpened || mActManager.GetNbAction() > 0)
            return; // the gate closed under the finger, or the digit still jumps: a double click is one answer
        mActManager.Add(Jump());
        SoundMgr.PlaySoundOnCam(RandomFileName(m_Value, true), 0.4f);
    }

    ActionSerie Jump() => InTurn(
        Do(() => SetDepth(-0.1f)), // before its neighbours
        Stretch(InterpolateFct.Equations.BounceEaseOut, 1, 2, 0.3f),
        Stretch(InterpolateFct.Equations.QuadEaseIn, 2, 1, 0.15f),
        Do(() =>
        {
            SetDepth(0);
            m_AgeGate!.Test(m_Value);
        }));

    ActionInterpolate Stretch(InterpolateFct.Equations equation, float from, float to, float duration)
    {
        var stretch = new ActionInterpolate(equation, from, to, duration);
        stretch.m_UpdateValue = () => Owner.LocalScale = new(stretch.m_Result, stretch.m_Result, 1);
        return stretch;
    }

    void SetDepth(float z) => Owner.LocalPosition = Owner.LocalPosition with { Z = z };

    static IReadOnlyList<string> Voices(int number) =>
        ProfileContextManager.Instance?.NumberSentenceToSpeechPlayer?.AudioClipProvider.GetNubosReactionsResoucePaths(number) ?? [];
}
