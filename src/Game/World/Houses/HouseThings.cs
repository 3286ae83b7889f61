using System.Globalization;
using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale.Scenes;

/// <summary>The things in a house and the Nubos at them, from the painter's table of places.</summary>
static class HouseThings
{
    /// <summary>One picture of a thing; it shows the thing itself, or the Nubo who uses it.</summary>
    sealed record Row(string Thing, string Picture, Vector3 Place, string Part)
    {
        public bool IsNubo => Part.StartsWith("nubo", StringComparison.Ordinal);
    }

    public static IEnumerable<SceneObject> Build(string house, string happyPlace, Resources resources) =>
        from line in resources.TableLines("House: places")
        let cells = line.Split('\t')
        where cells[0] == house
        let row = new Row(cells[1], cells[2], new(Number(cells[3]), Number(cells[4]), Number(cells[5])), cells[6])
        group row by row.Thing into rows
        select Thing([.. rows], isHappyPlace: rows.Key == happyPlace);

    static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);

    static SceneObject Thing(List<Row> rows, bool isHappyPlace)
    {
        var place = rows[0].Place;
        var element = new HouseElement { element = new("Element") { rows.Where(static row => !row.IsNubo).Select(Picture) } };
        var thing = new SceneObject(rows[0].Thing, place.X, place.Y, place.Z) { element, element.element };
        if (rows[0].Picture is "house1-cushion3" or "house5-hammock" or "house5-fetish")
            thing.Add(new Sway { Bend = 6 });
        if (rows.Find(static row => row.IsNubo) is not { } nubo)
            return thing;

        element.nuboHidesElement = nubo.Part.Contains("hides", StringComparison.Ordinal);
        element.nubo = new("Nubo", active: false)
        {
            new Animator(new("Still", new Clip(), StateChange.On("loop", "Busy")), new("Busy", isHappyPlace ? Hop() : Breathe())),
            Picture(nubo),
        };
        element.element.Add(new BoxCollider());
        thing.Add(new Touchable());
        thing.Add(element.nubo);
        return thing;

        SceneObject Picture(Row row) => HouseScene.Part("Picture", row.Picture, z: row.Place.Z - place.Z);
    }

    static Clip Breathe() => new Clip(loops: true).Scale("Picture", (0, Vector3.One), (0.7f, new(1, 0.96f, 1)), (1.4f, Vector3.One));

    static Clip Hop() => new Clip(loops: true)
        .Scale("", (0, Vector3.One), (0.12f, new(1, 0.92f, 1)), (0.24f, Vector3.One), (0.56f, Vector3.One))
        .Position("", (0, default), (0.18f, default), (0.38f, new(0, 0.2f, 0)), (0.56f, default));
}
