namespace Quillfen.Commands;

/// <summary>Writes one line into the log. Nothing in the game uses this file.</summary>
public sealed class DebugLogCommand(string message, LogLevel logType = LogLevel.Info, object? context = null) : ICommand
{
    public Task Execute(CancellationToken token = default, IProgress<float>? progress = null)
    {
        Log.Write(new(logType, context == null ? message : $"{message}: {context}"));
        return Task.CompletedTask;
    }
}

public sealed class DebugLogCommandAsset(string message, LogLevel logType = LogLevel.Info, object? context = null) : CommandAsset
{
    readonly DebugLogCommand command = new(message, logType, context);

    public override Task Execute(CancellationToken token = default, IProgress<float>? progress = null) => command.Execute(token, progress);
}
