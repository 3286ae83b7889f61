using System.Reflection;
using Quillfen.Tallyvale.Core;

namespace Quillfen.Tallyvale.Tests;

/// <summary>
/// A saved game with something in every record: an old one, played on through all stages. A place whose lists would stay empty
/// adds a part of this class with a method <c>static void Enrich…(HeadlessGame game)</c>.
/// </summary>
static partial class RichGame
{
    /// <summary>A file as a release has written it.</summary>
    public static string Kept(string name) => File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "Saves", "Kept", name));

    public static string Save(SavedGames saves)
    {
        saves.Begin(Kept("forest.json"));
        saves.VisitAllStages();
        var enrichments = typeof(RichGame).GetMethods(BindingFlags.Static | BindingFlags.NonPublic).Where(static method => method.Name.StartsWith("Enrich", StringComparison.Ordinal));
        foreach (var enrich in enrichments.OrderBy(static method => method.Name, StringComparer.Ordinal))
            enrich.CreateDelegate<Action<HeadlessGame>>()(saves.Game);
        ScTreasure.Inst!.SetCurrentStage(ScTreasure.StageChoice.Apple);
        saves.Write();
        return File.ReadAllText(saves.File);
    }
}
