namespace Quillfen.Tallyvale.Tests;

public abstract class RandomWeeksTests(Func<int, RandomWeeks> begin)
{
    [Theory]
    [MemberData(nameof(RandomWeeks.Few), MemberType = typeof(RandomWeeks))]
    public void No_game_is_lost_in_a_random_week(int seed)
    {
        using var weeks = begin(seed);
        weeks.Play(40);
    }

    [Theory(Explicit = true)]
    [MemberData(nameof(RandomWeeks.Many), MemberType = typeof(RandomWeeks))]
    public void No_game_is_lost_in_many_random_weeks(int seed) => No_game_is_lost_in_a_random_week(seed);
}
