namespace Quillfen.Commands;

/// <summary>One awaitable step that settings can name.</summary>
public interface ICommand
{
    /// <param name="token">Ends the wait.</param>
    /// <param name="progress">Told how far the step is, from 0 to 1.</param>
    Task Execute(CancellationToken token = default, IProgress<float>? progress = null);
}
