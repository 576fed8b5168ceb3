/*
 * Routes requests such as signing in, loading friends or submitting scores to the hub of the
 * chosen platform. Init creates the single manager, whose constructor fills the dictionary of
 * hubs. Each request method hands Ask two delegates, one that does the work and one that reports
 * failure, and Ask picks one by the state of the network. Hub callbacks such as
 * PlatformHubCallback come back through the Trigger methods, which raise the login and logout
 * events.
 */
using Client;

namespace Tarsel.GameHub;

/// <summary>
/// The flag is the outcome of the attempt, not the player's state: a failed logout also passes
/// false.
/// </summary>
public delegate void SocialLoginDel(bool success, GameHubType gameHubType);

/// <summary>Manages the platforms to which the player can sign in. While the server can't be reached, each operation fails at once.</summary>
public sealed class GameHubManager
{
    /// <summary>Seconds after which a saved avatar is out of date.</summary>
    const double AVATAR_REFRESH_TIME = 60;

    /// <summary>
    /// Set once by Init and never cleared, so the hubs and event handlers last as long as the
    /// process.
    /// </summary>
    static GameHubManager? instance;

    /// <summary>
    /// Holds at most one hub per platform. A platform may be missing, as Facebook is; Ask then
    /// skips the work.
    /// </summary>
    readonly Dictionary<GameHubType, AbstractGameHub> gameHubDict = [];
    readonly bool supportsFB;
    /// <summary>
    /// Only the constructor reads this, to choose the hubs to create. A platform listed later gets
    /// its hub through RegisterGameHub.
    /// </summary>
    IReadOnlyList<GameHubType> supportedGameHubs = [];
    Node? delegateGameObject;
    Action? networkNotReachableEvent;

    public event SocialLoginDel? OnSocialLogin, OnSocialLogout;

    GameHubManager(bool supportFBLogin)
    {
        supportsFB = supportFBLogin;
        // With supportFBLogin the list has two platforms but the dictionary gets one hub, since
        // RegisterGameHub creates none for Facebook.
        SetSupportedGameHubs(supportFBLogin ? [GameHubType.GooglePlay, GameHubType.Facebook] : [GameHubType.GooglePlay]);
        // The hubs are built while Instance is still null, so their constructors can't use it.
        // PlatformHubCallback therefore looks it up at each use.
        foreach (var type in supportedGameHubs) RegisterGameHub(type);
    }

    /// <summary>Null before <see cref="Init"/>.</summary>
    public static GameHubManager? Instance => instance;

    /// <summary>True if players are allowed to sign in with a social network.</summary>
    public bool allowFBLogin => supportsFB && GameSettingsManager.ConfigDetails.AllowFBLogin;

    /// <summary>Creates the manager. Further calls do nothing.</summary>
    public static void Init(Node delegateGameObject, SocialLoginDel? onLoginCallback, SocialLoginDel? onLogoutCallback,
        Action? networkNotReachableEvent, bool initHubsImmediately, bool supportFBLogin)
    {
        // The arguments of a later call are dropped, callbacks included, so a later caller has to
        // subscribe to the events itself.
        if (instance != null) return;
        instance = new GameHubManager(supportFBLogin) { delegateGameObject = delegateGameObject, networkNotReachableEvent = networkNotReachableEvent };
        instance.OnSocialLogin += onLoginCallback;
        instance.OnSocialLogout += onLogoutCallback;
        // Must stay last: initialising a hub can start a sign-in at once through
        // PlatformHubCallback, which needs Instance and the event handlers to be in place.
        if (initHubsImmediately) instance.InitGameHubs();
    }

    public Node? GetListenerObject() => delegateGameObject;

    /// <summary>
    /// Each call initialises the hubs again, which may start another sign-in. A hub must not
    /// register a new one meanwhile, as changing the dictionary during the loop throws.
    /// </summary>
    public void InitGameHubs()
    {
        foreach (var hub in gameHubDict.Values) hub.Init();
    }

    public GameHubType GetPlatformSpecificGameHubType() => GameHubType.GooglePlay;
    public AbstractGameHub? GetPlatformSpecificGameHub() => GetGameHub(GetPlatformSpecificGameHubType());
    public AbstractGameHub? GetGameHub(GameHubType type) => gameHubDict.GetValueOrDefault(type);

    /// <summary>Sets the platforms that are supported. Existing hubs stay as they are.</summary>
    public void SetSupportedGameHubs(IReadOnlyList<GameHubType> types) => supportedGameHubs = types;

    /// <summary>Always true. Requests to a platform without a hub do nothing.</summary>
    public bool CanRequestLogin(GameHubType type) => true;

    /// <summary>Creates the hub of a platform. Social networks have none.</summary>
    public void RegisterGameHub(GameHubType type)
    {
        // Keeps the existing hub and its state; Add would throw for a duplicate key.
        if (gameHubDict.ContainsKey(type)) return;
        AbstractGameHub? hub = type switch
        {
            GameHubType.GameCenter => new GameCenterGameHub(new GameCenterHubCallback(), AVATAR_REFRESH_TIME),
            GameHubType.AppleSignIn => new AppleSignInGameHub(new AppleSignInHubCallback(), AVATAR_REFRESH_TIME),
            GameHubType.GooglePlay => new GooglePlayGameHub(new GooglePlayHubCallback(), AVATAR_REFRESH_TIME),
            _ => null,
        };
        if (hub != null) gameHubDict.Add(type, hub);
    }

    /// <summary>
    /// Lets the hub callbacks raise the event, which C# allows only inside the declaring class.
    /// </summary>
    public void TriggerOnSocialLogin(bool success, GameHubType type) => OnSocialLogin?.Invoke(success, type);
    public void TriggerOnSocialLogout(bool success, GameHubType type) => OnSocialLogout?.Invoke(success, type);

    /// <summary>
    /// False can mean that the player is signed out or that the platform has no hub.
    /// </summary>
    public bool IsUserAuthenticated(GameHubType type) => GetGameHub(type)?.IsUserAuthenticated() ?? false;
    public bool IsGameHubAccountAvailable(GameHubType type) => GetGameHub(type)?.IsGameHubAccountAvailable ?? false;

    /// <summary>
    /// Offline, the hub gets a failed result instead of silence, so PlatformHubCallback still
    /// raises OnSocialLogin, with false.
    /// </summary>
    public void Authenticate(GameHubType type, bool callNetworkConnectionMethod) =>
        Ask(type, hub => hub.Authenticate(), hub => hub.ProcessAuthentication(success: false), callNetworkConnectionMethod);

    public void LoadUserDetails(GameHubType type, bool callNetworkConnectionMethod) =>
        Ask(type, hub => hub.LoadUserDetails(), hub => hub.ProcessLoadUserDetails(success: false), callNetworkConnectionMethod);

    /// <summary>
    /// The local user is looked up only when the work runs; a refusal names no user.
    /// </summary>
    public void LoadUserAvatar(GameHubType type, bool callNetworkConnectionMethod) =>
        Ask(type, hub => hub.LoadUserAvatar(hub.GetLocalUser()), hub => hub.ProcessLoadUserAvatar(success: false, user: null), callNetworkConnectionMethod);

    public void Share(GameHubType type, bool callNetworkConnectionMethod) =>
        Ask(type, hub => hub.Share(), hub => hub.ProcessShare(success: false), callNetworkConnectionMethod);

    public void GetFriends(GameHubType type, bool callNetworkConnectionMethod) =>
        Ask(type, hub => hub.GetFriends(), hub => hub.ProcessGetFriends(success: false), callNetworkConnectionMethod);

    public void InviteFriend(GameHubType type, bool callNetworkConnectionMethod) =>
        Ask(type, hub => hub.InviteFriend(), hub => hub.ProcessInviteFriend(success: false), callNetworkConnectionMethod);

    /// <summary>
    /// Offline, the hub's Logout isn't called, so its account isn't signed out.
    /// </summary>
    public void Logout(GameHubType type, bool callNetworkConnectionMethod) =>
        Ask(type, hub => hub.Logout(), hub => hub.ProcessLogout(success: false), callNetworkConnectionMethod);

    public void ShowLeaderboard(GameHubType type, bool callNetworkConnectionMethod) =>
        Ask(type, hub => hub.ShowLeaderboard(), hub => hub.ProcessShowLeaderboard(success: false), callNetworkConnectionMethod);

    public void ShowAchievements(GameHubType type, bool callNetworkConnectionMethod) =>
        Ask(type, hub => hub.ShowAchievements(), hub => hub.ProcessShowAchievements(success: false), callNetworkConnectionMethod);

    public void SubmitLeaderboardScore(GameHubType type, string leaderboardId, long score, bool callNetworkConnectionMethod) =>
        Ask(type,
            hub => hub.SubmitLeaderboardScore(leaderboardId, score),
            hub => hub.ProcessSubmitLeaderboardScore(success: false, leaderboardId),
            callNetworkConnectionMethod);

    public void SubmitAchievementProgress(GameHubType type, string achievementId, double progress, bool callNetworkConnectionMethod) =>
        Ask(type,
            hub => hub.SubmitAchievementProgress(achievementId, progress),
            hub => hub.ProcessSubmitAchievementsProgress(success: false),
            callNetworkConnectionMethod);

    public void LoadScoreForLeaderboard(GameHubType type, string leaderboardId, bool callNetworkConnectionMethod) =>
        Ask(type,
            hub => hub.LoadScoreForLeaderboard(leaderboardId),
            hub => hub.ProcessLoadScoreForLeaderboard(success: false, leaderboardId, score: null),
            callNetworkConnectionMethod);

    public void LoadAchievements(GameHubType type, bool callNetworkConnectionMethod) =>
        Ask(type, hub => hub.LoadAchievements(), hub => hub.ProcessLoadAchievements(success: false, achievements: null), callNetworkConnectionMethod);

    /// <summary>Calls <paramref name="work"/> with the hub of a platform, or <paramref name="refuse"/> if the server can't be reached.</summary>
    void Ask(GameHubType type, Action<AbstractGameHub> work, Action<AbstractGameHub> refuse, bool callNetworkConnectionMethod)
    {
        // Read once, so that both decisions below agree even if the connection changes. It tells
        // only whether the device has a network; the work may still fail.
        bool isConnected = GameHubUtils.IsNetworkConnected();
        if (GetGameHub(type) is { } hub)
        {
            if (isConnected) work(hub);
            else refuse(hub);
        }
        // Outside the hub check, so an offline request for Facebook is announced too, although no
        // hub refuses it. With a hub, the refusal comes first.
        if (!isConnected && callNetworkConnectionMethod) networkNotReachableEvent?.Invoke();
    }
}
