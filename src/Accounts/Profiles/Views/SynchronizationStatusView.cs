using Zumlo.Synchronization;

namespace Quillfen.AccountServices;

public interface ISynchronizationStatusView
{
    SynchronizationState State { get; set; }
}

/// <summary>A little cloud that shows whether a profile is in step with its copies.</summary>
public sealed class SynchronizationStatusView(Sprite image) : View, ISynchronizationStatusView
{
    public SynchronizationState State
    {
        get;
        set
        {
            field = value;
            Refresh();
        }
    } = SynchronizationState.Synchronized;

    public static SceneObject Build()
    {
        var image = new Image(Art + "sync-none");
        return Picture(image).Named("Status").Sized(1.05f, 0.8f).With(new SynchronizationStatusView(image));
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        Refresh();
    }

    public void Refresh() => image.Picture = Art + State switch
    {
        SynchronizationState.Faulted => "sync-faulted",
        SynchronizationState.NonSynchronized => "sync-waiting",
        SynchronizationState.Synchronized => "sync-synchronized",
        _ => "sync-none",
    };
}
