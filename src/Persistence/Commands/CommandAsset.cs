namespace Quillfen.Commands;

/// <summary>A command with its settings, ready to be put into the settings of others.</summary>
public abstract class CommandAsset : ICommand
{
    public abstract Task Execute(CancellationToken token = default, IProgress<float>? progress = null);
}
