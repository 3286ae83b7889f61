namespace Quillfen.AccountServices;

/// <summary>Asks for the teacher code. What the right one allows is up to the caller.</summary>
public sealed class TeacherModeViewController(TeacherMode teacherMode, Lazy<TeacherCodeView> teacherCodeView) : IInitializable, IDisposable
{
    CancellationTokenSource? cancellationTokenSource;

    /// <summary>The keypad is built only when it is first needed.</summary>
    public void Initialize() { }

    public void Dispose() => cancellationTokenSource?.Cancel();

    /// <summary>Is cancelled when the keypad is closed, or when a later request takes it over.</summary>
    public async Task RequestAccess(CancellationToken token)
    {
        if (teacherMode.Active)
            return;
        var keypad = teacherCodeView.Value;
        using var request = CancellationTokenSource.CreateLinkedTokenSource(token);
        var earlier = cancellationTokenSource;
        cancellationTokenSource = request;
        earlier?.Cancel();
        try
        {
            keypad.Clear();
            keypad.SetVisible(true);
            await After.Until(() => !keypad.Visible || teacherMode.CheckCode(keypad.Code), request.Token);
            if (!teacherMode.CheckCode(keypad.Code))
                throw new OperationCanceledException("The keypad was closed.");
            await keypad.Run(keypad.SetVisibleAsync(false)).Ended(request.Token);
        }
        finally
        {
            if (cancellationTokenSource == request)
            {
                cancellationTokenSource = null;
                if (keypad is { IsAlive: true, Visible: true })
                    keypad.SetVisible(false);
            }
        }
    }

    /// <summary>The same with the refusal as an answer.</summary>
    public async Task<bool> IsGranted(CancellationToken token)
    {
        try
        {
            await RequestAccess(token);
            return true;
        }
        catch (OperationCanceledException)
        {
            return false;
        }
    }
}
