using Client;
using VelMora.Core;

namespace Tarsel.GameHub;

/// <summary>Base class for platforms to which a player can sign in. Each operation reports its result through a method that begins with Process.</summary>
public abstract class AbstractGameHub(GameHubType gameHubType, AbstractGameHubCallback? gameHubCallback, double avatarRefreshTime)
{
    const float kImageTimeout = 10, kImageCheckInterval = 0.2f;

    GameHubLocalUser? gameHubLocalUser;

    /// <summary>Called after the sign-in to show what the player had asked for; null if no request waits for a sign-in.</summary>
    Action? authCallback;

    public abstract string HubName { get; }
    public GameHubType HubType => gameHubType;
    public bool IsInitialized { get; private set; }
    public virtual bool AllowManualLink => false;
    public virtual bool IsGameHubAccountAvailable => true;

    /// <summary>True once the player has linked an account of this platform by hand. Always false at present, since no hub allows that.</summary>
    public bool DidManualLink
    {
        get => LocalStorage.Instance.GetBoolOrDefault($"hub_{(int)gameHubType}");
        set => LocalStorage.Instance.SetBool($"hub_{(int)gameHubType}", value);
    }

    protected static GamesPlatform Platform => GamesPlatform.Instance;

    public GameHubLocalUser? GetLocalUser() => gameHubLocalUser;
    public void SetAvatarRefreshTime(double seconds) => avatarRefreshTime = seconds;

    public virtual void Init() { }
    public virtual bool IsUserAuthenticated() => Platform.LocalUser is { authenticated: true };
    public virtual void Authenticate() => Platform.Authenticate(ProcessAuthentication);
    public virtual void Logout() => ProcessLogout(success: false);
    public virtual void LoadUserDetails() => ProcessLoadUserDetails(gameHubLocalUser != null);
    public virtual void Share() => ProcessShare(success: false);
    public virtual void GetFriends() => ProcessGetFriends(success: false);
    public virtual void InviteFriend() => ProcessInviteFriend(success: false);

    public virtual void LoadUserAvatar(GameHubUserProfile? user)
    {
        if (user == null)
        {
            ProcessLoadUserAvatar(success: false, user: null);
            return;
        }
        LoadAvatarFromFile(user);
        if (user.image != null) ProcessLoadUserAvatar(success: true, user);
        else LoadImage(user);
    }

    public virtual void LoadImage(GameHubUserProfile user) => WaitForImage(user).Forget();
    public void LoadAvatarFromFile(GameHubUserProfile user) => user.SetImage(HubPictures.Read(user.id, avatarRefreshTime));

    public void SaveAvatarToFile(GameHubUserProfile? user)
    {
        if (user is { image: { } picture }) HubPictures.Write(user.id, picture);
    }

    public virtual void ShowLeaderboard() => ShowSignedIn(show: Platform.ShowLeaderboard, report: ProcessShowLeaderboard);

    public virtual void ShowAchievements() => ShowSignedIn(show: Platform.ShowAchievements, report: ProcessShowAchievements);

    public virtual void SubmitLeaderboardScore(string leaderboardId, long score)
    {
        if (IsUserAuthenticated()) Platform.ReportScore(score, leaderboardId, success => ProcessSubmitLeaderboardScore(success, leaderboardId));
        else ProcessSubmitLeaderboardScore(success: false, leaderboardId);
    }

    public virtual void SubmitAchievementProgress(string achievementId, double progress)
    {
        if (IsUserAuthenticated()) Platform.ReportProgress(achievementId, progress, ProcessSubmitAchievementsProgress);
        else ProcessSubmitAchievementsProgress(success: false);
    }

    public virtual void LoadScoreForLeaderboard(string leaderboardId)
    {
        if (IsUserAuthenticated()) Platform.LoadScore(leaderboardId, score => ProcessLoadScoreForLeaderboard(score != null, leaderboardId, score));
        else ProcessLoadScoreForLeaderboard(success: false, leaderboardId, score: null);
    }

    public virtual void LoadAchievements()
    {
        if (!IsUserAuthenticated())
        {
            ProcessLoadAchievements(success: false, achievements: null);
            return;
        }
        Platform.LoadAchievements(found =>
        {
            bool hasAny = found.Count > 0;
            ProcessLoadAchievements(hasAny, hasAny ? found : null);
        });
    }

    public virtual void ProcessInit(bool success)
    {
        IsInitialized = success;
        gameHubCallback?.ProcessInit(success);
    }

    public virtual void ProcessAuthentication(bool success)
    {
        if (!success) authCallback = null;
        else if (Platform.LocalUser is { } user) gameHubLocalUser = new GameHubLocalUser(user);
        gameHubCallback?.ProcessAuthentication(success);
    }

    /// <summary>
    /// Reports the result, and runs the request that has waited for the sign-in, if there is one. The details are loaded after each successful sign-in.
    /// </summary>
    public virtual void ProcessLoadUserDetails(bool success)
    {
        gameHubCallback?.ProcessLoadUserDetails(success);
        authCallback?.Invoke();
        authCallback = null;
    }

    /// <summary>Forgets the user, even if the sign-out has failed, and reports the result.</summary>
    public virtual void ProcessLogout(bool success)
    {
        gameHubLocalUser = null;
        gameHubCallback?.ProcessLogout(success);
    }

    public virtual void ProcessLoadUserAvatar(bool success, GameHubUserProfile? user) => gameHubCallback?.ProcessLoadUserAvatar(success, user);
    public virtual void ProcessShare(bool success) => gameHubCallback?.ProcessShare(success);
    public virtual void ProcessGetFriends(bool success) => gameHubCallback?.ProcessGetFriends(success);
    public virtual void ProcessInviteFriend(bool success) => gameHubCallback?.ProcessInviteFriend(success);
    public virtual void ProcessShowLeaderboard(bool success) => gameHubCallback?.ProcessShowLeaderboard(success);
    public virtual void ProcessShowAchievements(bool success) => gameHubCallback?.ProcessShowAchievements(success);

    public virtual void ProcessSubmitLeaderboardScore(bool success, string leaderboardId) =>
        gameHubCallback?.ProcessSubmitLeaderboardScore(success, leaderboardId);

    public virtual void ProcessSubmitAchievementsProgress(bool success) => gameHubCallback?.ProcessSubmitAchievementProgress(success);

    public virtual void ProcessLoadScoreForLeaderboard(bool success, string leaderboardId, VLLeaderboardEntry? score) =>
        gameHubCallback?.ProcessLoadScoreForLeaderboard(success, leaderboardId, score);

    public virtual void ProcessLoadAchievements(bool success, IReadOnlyList<IMission>? achievements) =>
        gameHubCallback?.ProcessLoadAchievements(success, achievements);

    /// <summary>Shows something for which the player must be signed in to the platform. If necessary, starts the sign-in and waits for it.</summary>
    /// <param name="report">
    /// Called with true after <paramref name="show"/>, and with false if another request already waits for the sign-in. Not called if the sign-in fails.
    /// </param>
    void ShowSignedIn(Action show, Action<bool> report)
    {
        if (IsUserAuthenticated())
        {
            show();
            report(true);
            return;
        }
        bool isOtherWaiting = authCallback != null;
        if (isOtherWaiting)
        {
            report(false);
            return;
        }
        authCallback = () =>
        {
            bool isSignedIn = IsUserAuthenticated();
            if (isSignedIn) show();
            report(isSignedIn);
        };
        Authenticate();
    }

    /// <summary>Waits for the image of a player who has just signed in, since the platform may need a moment.</summary>
    async Task WaitForImage(GameHubUserProfile user)
    {
        for (float left = kImageTimeout; left > 0; left -= kImageCheckInterval)
        {
            if (Platform.Picture is { } picture)
            {
                user.SetImage(picture);
                SaveAvatarToFile(user);
                ProcessLoadUserAvatar(success: true, user);
                return;
            }
            await Clock.Delay(kImageCheckInterval);
        }
        ProcessLoadUserAvatar(success: false, user);
    }
}
