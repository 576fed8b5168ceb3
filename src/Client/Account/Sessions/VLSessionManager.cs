using Api;

namespace Client;

/// <summary>Opens the player's session and checks regularly whether it is still valid.</summary>
public sealed class VLSessionManager
{
    const int VALIDATE_DELAY_SECS = 300;
    const int RETRY_DELAY_SECS = 60;
    const int MAX_RETRIES = 10;

    static VLSessionManager? _instance;

    CancellationTokenSource? _ctsValidate;
    CancellationTokenSource? _ctsCreate;

    /// <summary>The latest request for a session. It may already have been answered. <see cref="StopCreateTask"/> doesn't stop it.</summary>
    Task<SessionReply>? _createTask;
    int _retryCount;
    string _sessionToken = "";

    public Action? OnForceSessionStart { get; set; }
    public Action<VLAPIResponse<VLPlayerProfile>>? OnForceSessionDone { get; set; }
    public bool IsSessionValid { get; private set; }

    bool CanRetry => _retryCount <= MAX_RETRIES;

    public static VLSessionManager GetInstance() => _instance ??= new VLSessionManager();

    public static void Init() => GetInstance().AddListeners();

    public string GetSessionToken() => _sessionToken;

    /// <summary>Opens a session. Calls made while a session is being opened share it, unless they force a new one.</summary>
    public void CreateSession(Action<VLAPIResponse<VLPlayerProfile>, string>? callback = null, bool forceSession = false, bool isRetry = false)
    {
        if (!isRetry)
        {
            // This call takes the place of a scheduled retry.
            StopCreateTask();
            _retryCount = 0;
        }
        StopValidateTask();
        // If a request is still on its way, its reply answers this call, too.
        if (forceSession || _createTask is null or { IsCompleted: true })
            _createTask = VLSDKManager.Instance.SDK.SessionCreate(VLSDKManager.PlayerId, forceSession);
        VLSDKManager.Answer(_createTask, session => callback?.Invoke(session.Response, session.Token));
    }

    public void ValidateSession(string playerId, Action<VLAPIResponse<bool>>? callback) =>
        VLSDKManager.Instance.ValidateSession(playerId, response =>
        {
            OnSessionValidated(response);
            callback?.Invoke(response);
        });

    /// <summary>Signs in on this device. If <paramref name="isForce"/> is true, also ends the player's session on another device.</summary>
    public void ReconnectWithNewDevice(bool isForce, Action<VLAPIResponse<VLPlayerProfile>>? callback)
    {
        StopCreateTask();
        StopValidateTask();
        OnForceSessionStart?.Invoke();
        VLSDKManager.Instance.Connect(isForce, response =>
        {
            OnForceSessionDone?.Invoke(response);
            callback?.Invoke(response);
        });
    }

    void AddListeners()
    {
        GameActionManager.SDKActions.OnRegisteredPlayer += response =>
            OnSessionCreated(response.ResponseStatus.Code, response.Token, forceSession: false);
        GameActionManager.SDKActions.OnSessionResponse += (response, token, force) => OnSessionCreated(response.Status, token, force);
        GameActionManager.SDKActions.OnSessionAuthenticateFailed += OnSessionAuthenticateFailed;
    }

    void OnSessionCreated(ErrorCode status, string sessionToken, bool forceSession)
    {
        IsSessionValid = status == ErrorCode.Success;
        if (IsSessionValid)
        {
            _sessionToken = sessionToken;
            _retryCount = 0;
            StopCreateTask();
            RestartValidateTask(VALIDATE_DELAY_SECS);
            return;
        }
        // Trying again is useless if nobody has registered yet, or if the player is banned, suspended or signed in on another device.
        bool isRefused = status is ErrorCode.PlayerCreatesessionDeviceBanned or ErrorCode.PlayerCreatesessionPlayerBanned or
            ErrorCode.PlayerCreatesessionPlayerCooldown or ErrorCode.PlayerCreatesessionSessionMismatch;
        if (isRefused || VLSDKManager.PlayerId == "")
            return;
        _retryCount++;
        if (CanRetry)
            RestartCreateTask(RETRY_DELAY_SECS, forceSession);
        else
            Safely.Call(GameActionManager.SDKActions.OnSessionRetryFailed);
    }

    void OnSessionValidated(VLAPIResponse<bool> response)
    {
        // A connection failure says nothing about the session, and neither does a reply that was meant for the previous player.
        if (response.Status is ErrorCode.UnknownError or GRPCClientBase.kTooLate)
        {
            RestartValidateTask(RETRY_DELAY_SECS);
            return;
        }
        IsSessionValid = response.IsSuccess;
        // A refused session isn't checked again. The next call that needs a session opens a new one.
        if (IsSessionValid)
            RestartValidateTask(VALIDATE_DELAY_SECS);
    }

    void OnSessionAuthenticateFailed()
    {
        if (!IsSessionValid)
            return;
        IsSessionValid = false;
        RestartCreateTask(delayInSeconds: 0, forceSession: false);
    }

    void RestartValidateTask(int delayInSeconds)
    {
        StopValidateTask();
        StartValidateTask(delayInSeconds);
    }

    void RestartCreateTask(int delayInSeconds, bool forceSession)
    {
        StopCreateTask();
        StartCreateTask(delayInSeconds, forceSession);
    }

    void StartValidateTask(int validateDelayInSeconds) =>
        _ctsValidate = Schedule(validateDelayInSeconds, () => ValidateSession(VLSDKManager.PlayerId, callback: null));

    void StartCreateTask(int delayInSeconds, bool forceSession) =>
        _ctsCreate = Schedule(delayInSeconds, () => CreateSession(callback: null, forceSession, isRetry: true));

    void StopValidateTask() => _ctsValidate?.Cancel();

    /// <summary>Cancels the scheduled attempt to open a session, but not a request that has been sent.</summary>
    void StopCreateTask() => _ctsCreate?.Cancel();

    static CancellationTokenSource Schedule(int seconds, Action call)
    {
        var pending = new CancellationTokenSource();
        Wait().Forget();
        return pending;

        async Task Wait()
        {
            await Clock.Delay(seconds, pending.Token);
            call();
        }
    }
}
