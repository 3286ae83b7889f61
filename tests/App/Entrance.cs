namespace Quillfen.Tallyvale.Tests;

/// <summary>An edition, and the way into its game.</summary>
/// <param name="LeadIn">Leads from whatever screen is shown into the running game, always that of the same child.</param>
sealed record Entrance(Edition Edition, Action<GameRun> LeadIn)
{
    public static readonly Entrance Home = new(Edition.Load(Edition.Home, ContentFolder.Find()), FromMenu);

    static void FromMenu(GameRun run)
    {
        for (var windows = 0; windows < 3; windows++)
            run.Game.Strike(Key.Escape);
        run.Play();
    }
}
