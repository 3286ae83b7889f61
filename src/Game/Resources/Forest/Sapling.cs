namespace Quillfen.Tallyvale;

/// <summary>The sprout of a tree that is being planted: it shows its pictures one after another as the time passes.</summary>
sealed class Sapling(params string[] pictures) : Component
{
    protected override void OnFrame()
    {
        var share = Owner.GetAbove<AppleTree>()!.BuiltShare;
        Get<Sprite>()!.Picture = pictures[Math.Clamp((int)(share * pictures.Length), 0, pictures.Length - 1)];
    }
}
