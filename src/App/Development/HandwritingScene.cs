/*
 * Shows two chests side by side, with a row of glyph keys below. The left one gives its writing
 * pad the title text in which the reading appears. The right one holds the tracing area, which
 * Lessons drives: a key that turns on teaches its glyph, and a finished tracing turns on the next
 * key. Keys and glyphs are paired by position throughout, so both must keep the order of
 * NbDrawLetterBk.Glyphs.
 */
using Quillfen.Tallyvale.Localization.NbrUtil;
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale;

/// <summary>Two chests: what is written on the left one is read, and on the right one every glyph is taught in turn.</summary>
static class HandwritingScene
{
    /// <summary>
    /// The chest picture is scaled by ChestSize / ChestPicture, 4.4 / 3.167 or about 1.39, to fill
    /// the chest's size. KeyWidth is the step from one glyph key to the next.
    /// </summary>
    const float ChestSize = 4.4f, ChestPicture = 3.167f, KeyWidth = 0.85f;

    static readonly Colour ink = NumberText.Ink;

    public static SceneDefinition Definition { get; } = GameScenes.WithProfile(new("Handwriting", static _ =>
    {
        TextMesh reading = Words("Write a digit"), glyph = Words("");
        var area = TracingArea.Build();
        var lessons = new Lessons(area.Get<NbrDrawMgr>()!, glyph);
        return
        [
            new SceneObject("Main Camera", z: -20) { new Camera { Background = Colour.FromHex("FFF3D4") } },
            Chest("Writing", -3.1f, reading, new("Pad") { new BoxCollider(), new WritingPad(reading) }),
            Chest("Tracing", 3.1f, glyph, area),
            new SceneObject("Glyphs", y: -3.6f) { lessons, lessons.Keys.Select(GlyphKey) },
        ];
    }));

    static SceneObject Chest(string name, float x, TextMesh title, SceneObject field) => new(name, x, 0.3f)
    {
        new SceneObject("Title", y: ChestSize / 2 + 0.8f) { title },
        new SceneObject("Chest", z: 1, scale: ChestSize / ChestPicture) { new Sprite("basket/machine-chest-closed") },
        new SceneObject("Plate", scale: ChestSize) { field },
    };

    /// <summary>
    /// The place is the index in both Keys and Glyphs.
    /// </summary>
    static SceneObject GlyphKey(Toggle key, int place)
    {
        var name = NbDrawLetterBk.Glyphs[place];
        (key.Face, key.OffPictures, key.OnPictures) = (new Sprite(), new("screens/controls/code-box"), new("screens/controls/code-box-selected"));
        // Centres the row for any number of glyphs: with ten, the first is at (0 - 4.5) * 0.85 =
        // -3.825 and the last at 3.825.
        return new(name, (place - (NbDrawLetterBk.Glyphs.Count - 1) / 2f) * KeyWidth, scale: 0.9f)
        {
            key, key.Face, new BoxCollider(0.9f, 1),
            new SceneObject("Glyph", z: -0.01f, scale: 0.2f) { new Sprite($"NumberTex/{name}") { Pivot = new(0.5f), Colour = ColourOf(name) } },
        };
    }

    static TextMesh Words(string text) => new(text) { CharacterSize = 0.5f, Colour = ink };

    /// <summary>
    /// Only the first character counts and it must be a digit: "7" gives '7' - '0' = 7.
    /// </summary>
    static Colour ColourOf(string glyph) => NuboMgr.GetNuboColor(glyph[0] - '0');

    /// <summary>Teaches the glyph whose key is down, and goes on to the next when it has been traced.</summary>
    sealed class Lessons(NbrDrawMgr area, TextMesh title) : Component
    {
        /// <summary>
        /// Filled on construction, before OnStarted, because the scene lays the keys out while it
        /// is being built.
        /// </summary>
        public readonly List<Toggle> Keys = [.. NbDrawLetterBk.Glyphs.Select(static _ => new Toggle())];

        readonly ToggleGroup group = new();

        protected override void OnStarted()
        {
            foreach (var (key, glyph) in Keys.Zip(NbDrawLetterBk.Glyphs))
            {
                key.Group = group;
                // A key that goes off also reports a change; only the one that goes on may start a
                // lesson.
                key.Changed.Subscribe(isOn =>
                {
                    if (isOn)
                        Teach(glyph);
                });
            }
            // Comes after the subscriptions, so that this first change already starts a lesson.
            Keys[0].IsOn = true;
        }

        protected override void OnFrame()
        {
            // Asked every frame, so a newly set letter must no longer count as complete, or the
            // keys would run on. After the last key the remainder leads back to the first. Chosen
            // is set from OnStarted on.
            if (area.IsComplete())
                Keys[(Keys.IndexOf(group.Chosen!) + 1) % Keys.Count].IsOn = true;
        }

        void Teach(string glyph)
        {
            title.Text = $"Trace \"{glyph}\"";
            // The tutor is started last, so that it shows the letter just set.
            area.SetLetter(NbDrawLetterBk.GetLetter_LL(glyph), ColourOf(glyph), glyph[0] - '0');
            area.StartTutor();
        }
    }
}
