using System.Globalization;

namespace Quillfen.Tallyvale.Tests;

/// <summary>The long tests play the same game every time. To hunt for faults in other games, set TEST_SEED to a number.</summary>
static class Luck
{
    public static Random Of(int game) => new(game + 100 * int.Parse(Environment.GetEnvironmentVariable("TEST_SEED") ?? "0", CultureInfo.InvariantCulture));
}
