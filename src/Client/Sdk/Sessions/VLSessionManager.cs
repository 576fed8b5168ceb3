/*
 * Runs the session through two delayed calls, one that validates it and one that creates it again.
 * Requests go out through VLSDKManager, while the outcome of a creation comes back through
 * GameActionManager.SDKActions to OnSessionCreated, which stores the token and schedules the next
 * check, or schedules a retry. Each delayed call has its own cancellation source, so stopping one
 * leaves the other alone. Init must run first, since its listeners receive the outcome.
 */
using Api;

namespace Client;

/// <summary>Keeps the player signed in: checks the session now and then and opens a new one when it is lost.</summary>
public sealed class VLSessionManager
{
    const int VALIDATE_DELAY_SECS = 300;
    const int RETRY_DELAY_SECS = 60;
    const int MAX_RETRIES = 10;

    static VLSessionManager? _instance;

    CancellationTokenSource? _ctsValidate;
    CancellationTokenSource? _ctsCreate;
    int _retryCount;
    string _sessionToken = "";

    public Action? OnForceSessionStart { get; set; }
    public Action<VLAPIResponse<VLPlayerProfile>>? OnForceSessionDone { get; set; }
    public bool IsSessionValid { get; private set; }

    public static VLSessionManager GetInstance() => _instance ??= new VLSessionManager();

    /// <summary>
    /// Call it once: a second call would add the listeners again, and each failure would then count
    /// twice towards the limit of retries.
    /// </summary>
    public static void Init() => GetInstance().AddListeners();

    public string GetSessionToken() => _sessionToken;

    void AddListeners()
    {
        GameActionManager.SDKActions.OnRegisteredPlayer += response => OnSessionCreated(response.ResponseStatus.Code, response.Token, false);
        GameActionManager.SDKActions.OnSessionResponse += (response, token, force) => OnSessionCreated(response.Status, token, force);
        GameActionManager.SDKActions.OnSessionAuthenticateFailed += OnSessionAuthenticateFailed;
    }

    public void CreateSession(Action<VLAPIResponse<VLPlayerProfile>, string>? callback = null, bool forceSession = false, bool isRetry = false)
    {
        // A retry keeps the count; if it were reset here, the limit would never be reached. Any
        // other call starts afresh and drops a waiting retry.
        if (!isRetry)
        {
            Stop(ref _ctsCreate);
            _retryCount = 0;
        }
        Stop(ref _ctsValidate);
        VLSDKManager.Instance.CreateSession(VLSDKManager.PlayerId, callback, forceSession);
    }

    public void ValidateSession(string playerId, Action<VLAPIResponse<bool>>? callback) =>
        VLSDKManager.Instance.ValidateSession(playerId, response =>
        {
            IsSessionValid = response.IsSuccess;
            // Each successful check schedules the next one, 300 seconds later. A failed check
            // schedules nothing.
            if (IsSessionValid)
                Schedule(ref _ctsValidate, VALIDATE_DELAY_SECS, Validate);
            callback?.Invoke(response);
        });

    /// <summary>Takes the session over from the device that holds it.</summary>
    public void ReconnectWithNewDevice(bool isForce, Action<VLAPIResponse<VLPlayerProfile>>? callback)
    {
        // Otherwise a waiting retry or check could run in the middle of the takeover.
        Stop(ref _ctsCreate);
        Stop(ref _ctsValidate);
        OnForceSessionStart?.Invoke();
        VLSDKManager.Instance.Connect(isForce, response =>
        {
            OnForceSessionDone?.Invoke(response);
            callback?.Invoke(response);
        });
    }

    void OnSessionCreated(ErrorCode status, string sessionToken, bool forceSession)
    {
        IsSessionValid = status == ErrorCode.Success;
        if (IsSessionValid)
        {
            _sessionToken = sessionToken;
            _retryCount = 0;
            Schedule(ref _ctsValidate, VALIDATE_DELAY_SECS, Validate);
            return;
        }
        // Nobody plays yet, or he is banned, cooling down or playing elsewhere: asking again changes nothing.
        if (VLSDKManager.PlayerId == "" || status is ErrorCode.PlayerCreatesessionDeviceBanned or ErrorCode.PlayerCreatesessionPlayerBanned or
            ErrorCode.PlayerCreatesessionPlayerCooldown or ErrorCode.PlayerCreatesessionSessionMismatch)
            return;
        // Counts before comparing: failures 1 to 10 each schedule a retry after 60 seconds, and
        // the 11th in a row raises OnSessionRetryFailed instead.
        if (++_retryCount <= MAX_RETRIES)
            Schedule(ref _ctsCreate, RETRY_DELAY_SECS, () => CreateSession(null, forceSession, isRetry: true));
        else
            GameActionManager.SDKActions.OnSessionRetryFailed?.Invoke();
    }

    void OnSessionAuthenticateFailed()
    {
        // Several calls may report the same lost session. The first clears the flag, so the later
        // ones don't request another.
        if (!IsSessionValid)
            return;
        IsSessionValid = false;
        Schedule(ref _ctsCreate, 0, () => CreateSession(isRetry: true));
    }

    void Validate() => ValidateSession(VLSDKManager.PlayerId, null);

    static void Schedule(ref CancellationTokenSource? pending, float seconds, Action call)
    {
        Stop(ref pending);
        pending = new CancellationTokenSource();
        Wait(seconds, call, pending.Token).Forget();
    }

    /// <summary>
    /// The token ends only the waiting. Once the call has started, Stop no longer reaches its
    /// request.
    /// </summary>
    static async Task Wait(float seconds, Action call, CancellationToken stop)
    {
        await Clock.Delay(seconds, stop);
        call();
    }

    static void Stop(ref CancellationTokenSource? pending)
    {
        pending?.Cancel();
        pending = null;
    }
}
