using System.Net;
using Zumlo.CloudStorage;
using Zumlo.CloudStorage.Models;
using static Zumlo.Synchronization.SynchronizationState;

namespace Zumlo.Synchronization;

/// <summary>A cloud storage whose access token can be renewed.</summary>
public interface ICloudStorageServiceWithRefreshableToken : ICloudStorageService
{
    Task RefreshToken(CancellationToken cancellationToken);
}

/// <summary>
/// Keeps one local version and one file in the cloud in step. This file decides what follows on a failure:
/// a second try at once, a fault, or a fault and a pause in which the server is left alone.
/// </summary>
public abstract partial class CloudStorageSynchronizer(
    ICloudStorageServiceWithRefreshableToken cloudStorageService, IEnumerable<ISynchronizationTrigger>? triggers, CloudStorageSynchronizer.Settings? settings)
    : SynchronizerBase(triggers, settings == null ? default : new(settings.debug, settings.debugColor))
{
    public sealed class Settings
    {
        /// <summary>In milliseconds.</summary>
        public int tooManyRequestsPauseDuration = 5000, backendIssuePauseDuration = 15000;

        public bool debug;
        public Colour debugColor = Colour.FromHsv(Chance.Between(0, 1), 0.7f, 1);
    }

    const string InvalidGrant = "Error 400 --> Invalid grant";

    static readonly TimeSpan untilRestart = TimeSpan.MaxValue;

    readonly Settings settings = settings ?? new();

    (WallMoment Start, TimeSpan Duration) pause;

    /// <summary>The cloud has refused the token, and no renewal has succeeded since.</summary>
    bool isRenewalDue;

    public ICloudStorageServiceWithRefreshableToken CloudStorageService { get; } = cloudStorageService;

    public virtual bool IsPaused => pause.Duration > TimeSpan.Zero && pause.Start.Elapsed < pause.Duration;

    /// <summary>Fails only by cancellation. Anything unexpected is logged and becomes a fault: nobody may take the game for sent.</summary>
    public override async Task<SynchronizationState> Synchronize(SynchronizationState fromState, CancellationToken cancellationToken)
    {
        if (IsPaused)
        {
            DebugMessage(nameof(Synchronize), $" is paused {(pause.Duration == untilRestart ? "until the next start" : $"for {pause.Duration.TotalSeconds} s")}");
            return fromState;
        }
        try
        {
            return await base.Synchronize(fromState, cancellationToken);
        }
        catch (Exception e) when (e is not OperationCanceledException)
        {
            Log.Failure(e, $"{this} could not synchronize: {e.Message}", LogLevel.Warning);
            if (IsSynchronizing)
                throw new OperationCanceledException("A newer request has taken over.", e);
            if (Fault is not OutdatedClientSynchronizationException)
                Fault = new UnexpectedFault(fromState == Faulted ? StateBeforeFault : fromState, e);
            return State = Faulted;
        }
    }

    protected override async Task<SynchronizationState> SynchronizeState(SynchronizationState state, CancellationToken cancellationToken)
    {
        if (!Enum.IsDefined(state))
            throw new ArgumentOutOfRangeException(nameof(state));
        try
        {
            return state == Faulted ? await RecoverState(state, cancellationToken) : await ResolveState(state, cancellationToken);
        }
        catch (CloudStorageExceptionBase) when (cancellationToken.IsCancellationRequested)
        {
            // State and fault belong to the newer request by now.
            throw new OperationCanceledException(cancellationToken);
        }
        catch (CloudStorageBackendException e) when (e.StatusCode == 404)
        {
            throw new SynchronizationException(state, e);
        }
        catch (CloudStorageBackendException e) when (PauseAfter(e.StatusCode) is { } duration)
        {
            return Pause(duration, state, e);
        }
        catch (CloudStorageBackendException e) when (Fault is not { RecoverAttempts: not 0 })
        {
            DebugMessage(nameof(SynchronizationState), "Hot retry before fault");
            Fault = ParseCloudStorageException(state, e);
            Fault.RecoverAttempts++;
            State = Faulted;
            return await SynchronizeState(Faulted, cancellationToken);
        }
        catch (CloudStorageExceptionBase e) when (e is CloudStorageBackendException or CloudStorageNetworkException)
        {
            throw ParseCloudStorageException(state, e);
        }
        catch (OutdatedClientSynchronizationException e)
        {
            Fault = e;
            OnOutdatedClientSynchronizationException();
            return Faulted;
        }
        catch (Exception e) when (e is not SynchronizationException && IsInvalidGrant(e))
        {
            DebugMessage(nameof(SynchronizeState), $"Unrecoverable {e.Message} error. Pausing Synchronizer until game is restarted.");
            return Pause(untilRestart, state, e);
        }
    }

    /// <summary>Tries again what the cloud refused, never heard or answered with nonsense. Any other fault stays.</summary>
    protected virtual async Task<SynchronizationState> RecoverState(SynchronizationState state, CancellationToken cancellationToken)
    {
        if (state != Faulted)
            throw new InvalidOperationException($"Recover only works for {Faulted} state");
        switch (Fault?.InnerException)
        {
            case CloudStorageBackendException { StatusCode: 401 }:
            case not null when isRenewalDue:
                DebugMessage(nameof(SynchronizeState), $"Trying to resolve {HttpStatusCode.Unauthorized}");
                isRenewalDue = true;
                await CloudStorageService.RefreshToken(cancellationToken);
                isRenewalDue = false;
                cancellationToken.ThrowIfCancellationRequested();
                // The fault counts an attempt by now, so a second refusal ends the request: one renewal at most.
                return await SynchronizeState(StateBeforeFault, cancellationToken);
            case CloudStorageBackendException refusal:
                DebugMessage(nameof(SynchronizeState), $"Retrying to resolve {(HttpStatusCode)refusal.StatusCode}.");
                return await ResolveState(StateBeforeFault, cancellationToken);
            case CloudStorageNetworkException silence:
                DebugMessage(nameof(SynchronizeState), $"Retrying to resolve {silence}.");
                return await ResolveState(StateBeforeFault, cancellationToken);
            default:
                return Fault is UnexpectedFault ? await ResolveState(StateBeforeFault, cancellationToken) : Faulted;
        }
    }

    /// <summary>Leaves the server alone for a while, and fails the step.</summary>
    protected virtual SynchronizationState Pause(TimeSpan duration, SynchronizationState state, Exception exception)
    {
        pause = (WallMoment.Now, duration);
        throw new SynchronizationException(state, exception);
    }

    /// <summary>The copy in the cloud is too new for this release; the fault already says so.</summary>
    protected abstract void OnOutdatedClientSynchronizationException();

    TimeSpan? PauseAfter(int status) => status switch
    {
        413 or 414 => untilRestart,
        429 => TimeSpan.FromMilliseconds(settings.tooManyRequestsPauseDuration),
        500 or 502 or 503 or 504 or 507 => TimeSpan.FromMilliseconds(settings.backendIssuePauseDuration),
        _ => null,
    };

    SynchronizationException ParseCloudStorageException(SynchronizationState fromState, Exception error)
    {
        DebugMessage(nameof(ParseCloudStorageException), $"Failed synchronization attempt with Exception: {error.Message}.");
        return new(fromState == Faulted ? Fault?.State ?? None : fromState, error);
    }

    static bool IsInvalidGrant(Exception? error) =>
        error != null && (error is IGrantRefusal { IsInvalidGrant: true } or { Message: InvalidGrant } || IsInvalidGrant(error.InnerException));

    sealed class UnexpectedFault(SynchronizationState state, Exception cause) : SynchronizationException(state, cause);
}

public abstract class CloudStorageSynchronizer<T>(
    T entity, ICloudStorageServiceWithRefreshableToken cloudStorageService, IEnumerable<ISynchronizationTrigger>? triggers, CloudStorageSynchronizer.Settings? settings)
    : CloudStorageSynchronizer(cloudStorageService, triggers, settings), ISynchronizer<T>
{
    public virtual T Entity { get; } = entity;
}
