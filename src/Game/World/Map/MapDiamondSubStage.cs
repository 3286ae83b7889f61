namespace Quillfen.Tallyvale;

/// <summary>The diamond mountain on the map: under its ceiling a star shines for each diamond of the level.</summary>
public sealed class MapDiamondSubStage : MapSubStage
{
    public SceneObject ceiling = null!;
    public List<StarConstellation> constellations = [];

    StarConstellation? current, currentOld;

    public SceneObject Ceiling => ceiling;

    protected override void OnCreated()
    {
        base.OnCreated();
        ceiling = stage.Child("Ceiling");
        constellations = Owner.GetAllBelow<StarConstellation>(includeInactive: true);
        foreach (var constellation in constellations)
            constellation.Owner.Active = false;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        UpdateState();
    }

    public override void OnEnterMap() => UpdateState();

    public StarConstellation? GetConstellation() => current;
    public StarConstellation? GetConstellation(int count) => constellations.Find(constellation => constellation.Stars.Count == count);
    public StarConstellation? SetCurrentConstellation(StarConstellation? constellation) => current = constellation;

    public void UpdateState()
    {
        if (current == currentOld)
            return;
        currentOld?.Owner.Active = false;
        current?.Owner.Active = true;
        currentOld = current;
    }
}
