using static Quillfen.Tallyvale.Tests.Pupil;

namespace Quillfen.Tallyvale.Tests;

/// <summary>Does anything at any moment, mostly where something is: presses, drags, scribbles, further fingers, keys, pauses, other windows.</summary>
sealed class Monkey(HeadlessGame game, int seed)
{
    const int Fingers = 3;

    static readonly Key[] keys = Enum.GetValues<Key>();
    static readonly string[] texts = ["a", "7", " ", "Zoë", "../..", "<b>{0}", "りんご", "🍎", new('w', 300)];

    readonly Random random = new(seed);

    /// <summary>What else there is to aim at.</summary>
    public Func<IEnumerable<Vector3>> Sights { get; init; } = static () => [];

    Input Input => game.World.Input;

    public void Meddle()
    {
        switch (random.Next(23))
        {
            case < 3: game.Tap(Aim()); break;
            case < 6: game.Press(Aim()); break;
            case < 8: game.Release(); break;
            case < 13: game.Drag(Aim(), Aim(), random.NextDouble() * random.NextDouble()); break;
            case < 15: Scribble(Aim()); break;
            case < 18: Input.ReportTouch(random.Next(Fingers), (TouchPhase)random.Next(5), Camera.Main.WorldToScreen(Aim())); break;
            case 18: game.World.Screen.Resize(random.Next(960, 1800), 720); break;
            case 19: game.Strike(random.Next(3) == 0 ? Key.Escape : keys[random.Next(keys.Length)]); break;
            case 20: Input.Type(texts[random.Next(texts.Length)]); break;
            case 21: Input.TurnWheel(random.Next(-5, 6)); break;
            default:
                game.World.SetPaused(true);
                game.Step();
                game.World.SetPaused(false);
                break;
        }
        game.Step(random.Next(8) == 0 ? random.Next(90) : random.Next(4));
    }

    public void LetGo()
    {
        // Also those that came down behind a dialog, which the game does not see.
        for (var finger = 0; finger < Fingers; finger++)
            Input.ReportTouch(finger, TouchPhase.Ended, Input.Touches.FirstOrDefault(touch => touch.Id == finger).Position);
        game.Step();
        game.Release();
    }

    void Scribble(Vector3 place)
    {
        for (var points = random.Next(40); points > 0; points--)
            game.Press(place += Jitter(0.4f));
        game.Release();
    }

    Vector3 Aim()
    {
        Vector3[] places = BkBasket.Inst is not { m_IsOpen: true } ? [.. Sights()] : random.Next(5) switch
        {
            0 or 1 => [.. Trays.m_LTray.SelectMany(static tray => tray.itemManager.items).Select(static item => item.GetPos())],
            2 => [.. Basket.GetLevel().m_TransfoMgr.m_LTransformer.Select(static machine => machine.GetPos())],
            3 => [.. Trays.m_LTray.Select(static tray => tray.trayObject.Position)],
            _ => [.. Sights()],
        };
        return places.Length == 0 || random.Next(8) == 0
            ? Camera.Main.ViewportToWorld(new(random.NextSingle(), random.NextSingle()))
            : places[random.Next(places.Length)] + Jitter(random.NextSingle() * random.NextSingle());
    }

    Vector3 Jitter(float reach) => new Vector3(2 * random.NextSingle() - 1, 2 * random.NextSingle() - 1, 0) * reach;
}
