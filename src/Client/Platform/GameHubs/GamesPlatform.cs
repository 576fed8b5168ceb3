using Client;
using Quorrels.UI.Screens;
using QZ_UIScreens;
using VelMora.Core;

namespace Tarsel.GameHub;

/// <summary>
/// Signs the player in to their games account with a key, and gives access to its leaderboards, achievements and friends. These come from the game's own
/// server, which counts scores and progress itself: reporting them only checks whether the server already has them.
/// </summary>
public sealed class GamesPlatform
{
    const double kFullPercent = 100;

    public static GamesPlatform Instance { get; } = new();

    public GameHubLocalUser? LocalUser { get; private set; }

    /// <summary>Proves to the current server that the player has the key. Empty until a key is entered or created, and after a sign-out.</summary>
    public string Proof { get; private set; } = "";

    /// <summary>True if the player has typed an existing key, and so expects that it belongs to an account.</summary>
    public bool IsKeyTyped { get; private set; }

    /// <summary>Image of the player's hero; null until it is available.</summary>
    public Texture? Picture
    {
        get
        {
            if (GameManager.GetInstance().CurrentHero is not { } hero) return null;
            var portrait = IconManager.Instance.GetHeroIconSprite(hero.Configuration.HeroName, isProfile: true);
            // Copies the portrait, since its own texture may contain other images, too.
            return portrait is null ? null : Texture.Read(portrait.ToPng());
        }
    }

    /// <summary>Signs in. Asks for a key only if the player's account has none yet.</summary>
    public void Authenticate(Action<bool> callback)
    {
        if (VLSDKManager.CurrentPlayer?.GetProfileIdentityForType(VLProfileType.GOOGLEPLAYER) is { } known)
        {
            SignIn(known.profileId);
            callback(true);
        }
        else AskForKey(callback).Forget();
    }

    public void SignOut()
    {
        LocalUser = null;
        Proof = "";
        IsKeyTyped = false;
    }

    public void LoadFriends(Action<bool> callback)
    {
        if (LocalUser is not { } user) callback(false);
        else VLFriendManager.Instance.Refresh(VLConstants.ClientGameId, (success, _, friends) =>
        {
            if (success) user.SetFriends([.. (friends ?? []).Select(ProfileOf)]);
            callback(success);
        });
    }

    public void ShowLeaderboard() => LeaderBoardScreen.Open(ofSeason: false, baseScreen: ScreenId.HomeScreenId.name);
    public void ShowAchievements() => PumblePassScreen.Open(missions: true).Forget();

    /// <summary>Loads the player's own entry of a leaderboard; null if there is none or it can't be loaded.</summary>
    public void LoadScore(string leaderboardId, Action<VLLeaderboardEntry?> callback) =>
        VLSDKManager.Instance.FetchLatestLeaderboard(leaderboardId, pageNum: 1, numRecords: 1, page => callback(page.Response?.MyLeaderboardEntry));

    public void ReportScore(long score, string leaderboardId, Action<bool> callback) =>
        LoadScore(leaderboardId, entry => callback(entry != null && entry.Score >= score));

    /// <summary>Loads the achievements, which are the missions of the battle pass.</summary>
    public void LoadAchievements(Action<IReadOnlyList<IMission>> callback) => Load(callback).Forget();

    /// <param name="progress">Progress in percent.</param>
    public void ReportProgress(string achievementId, double progress, Action<bool> callback) =>
        LoadAchievements(achievements =>
        {
            bool hasReached = achievements.Any(achievement => achievement.id == achievementId && HasReached(achievement, progress));
            callback(hasReached);
        });

    static bool HasReached(IMission achievement, double percent) => achievement.currentValue * kFullPercent >= percent * achievement.targetValue;

    static async Task Load(Action<IReadOnlyList<IMission>> callback)
    {
        await GameManager.GetInstance().BattlePassManager.FetchCurrentBattlePass(fetchCached: false);
        callback(MissionManager.Instance.Missions);
    }

    /// <summary>Asks the player for a key, once the menus are open.</summary>
    async Task AskForKey(Action<bool> callback)
    {
        while (Scenes.Active != QZ_UI_Screen_Strings.kMainMenuSceneName || UIManager.Instance.GetTopScreen() == null) await Task.Yield();
        var (key, isTyped) = await GamesAccountPopup.Open();
        if (key != null)
        {
            SignIn(key.Id);
            // Set only now, since SignIn may reset both.
            Proof = key.ProofFor(ServerTrust.Fingerprint);
            IsKeyTyped = isTyped;
        }
        callback(key != null);
    }

    void SignIn(string id)
    {
        if (LocalUser?.id == id) return;
        SignOut();
        LocalUser = new GameHubLocalUser(id, VLSDKManager.PlayerDisplayName);
        LocalUser.SetState(OnlineStatus.Online);
        LocalUser.SetAuthenticated(true);
    }

    static GameHubUserProfile ProfileOf(VLFriend friend)
    {
        var profile = new GameHubUserProfile();
        profile.SetUserID(friend.playerId);
        profile.SetUserName(friend.displayName);
        profile.SetUserGameID(VLConstants.ClientGameId);
        profile.SetAvatarUrl(friend.picUrl);
        profile.SetState(friend.CurrOnlineStatus);
        profile.SetIsFriend(true);
        return profile;
    }
}
