using Quillfen.Tallyvale.Tests.Service;

namespace Quillfen.Tallyvale.Tests;

/// <summary>The network between a home or a school and its servers: mostly good, at times bad in one way and for some of the servers.</summary>
public sealed class Weather(TestService service)
{
    const int SlowFrames = 80, SilentFrames = 8 * 60;

    static readonly string[] kinds = ["dropped", "cut", "lost", "500", "401", "403", "garbage", "silence", "slow", "slow"];

    TaskCompletionSource answer = new();
    bool isSlow;

    public bool IsBad { get; private set; }

    public void Mend()
    {
        IsBad = isSlow = false;
        service.Troubles.Reset();
        answer.TrySetResult();
    }

    /// <param name="chance">Chooses how it is bad.</param>
    /// <param name="paths">Each stands for one server; "/" is all of them.</param>
    /// <returns>How it is now.</returns>
    public string Spoil(Random chance, string[] paths)
    {
        Mend();
        var (path, kind) = (paths[chance.Next(paths.Length)], kinds[chance.Next(kinds.Length)]);
        (IsBad, isSlow, answer) = (true, kind == "slow", new());
        service.Troubles.Add(path, kind switch { "dropped" => Trouble.Dropped, "silence" or "slow" => Trouble.HeldUntil(() => answer.Task), _ => Trouble.Named(kind) });
        return $"{kind} at {path}";
    }

    /// <summary>Nothing reaches a server any more.</summary>
    /// <param name="isNoticed">Else who sends something waits for an answer.</param>
    public void Unplug(bool isNoticed = true)
    {
        Mend();
        service.Troubles.Add("/", isNoticed ? Trouble.Dropped : Trouble.Silence);
    }

    /// <summary>A slow server answers now and then, and a silent one after all: a time limit would have the same effect.</summary>
    public void Step(int frame)
    {
        if (frame != SilentFrames && !(isSlow && frame % SlowFrames == 0))
            return;
        var held = answer;
        if (isSlow)
            answer = new();
        if (!held.Task.IsCompleted)
            Trouble.Release(held);
    }
}
