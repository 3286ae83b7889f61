namespace Quillfen.AccountServices;

/// <summary>Gives labels that stand side by side one size of letters: the largest at which all of them fit.</summary>
public sealed class UITextCoordinatedScaler(params Label[] textsToCoordinate) : Component
{
    /// <summary>More than any button has room for. A label shrinks to a tenth at most.</summary>
    const float Unlimited = 2;

    protected override void OnStarted()
    {
        if (textsToCoordinate.Length > 0)
            Run(Coordinate());
    }

    IEnumerator<Wait?> Coordinate()
    {
        Limit(Unlimited);
        yield return Wait.EndOfFrame;
        World.Layouts.Update();
        Limit(textsToCoordinate.Min(static text => text.FittedSize));
    }

    void Limit(float size) => Array.ForEach(textsToCoordinate, text => text.CharacterSize = size);
}
