using Client;
using Quorrels.UI.Screens;
using QZ_UIScreens;
using VelMora.Core;

namespace Tarsel.GameHub;

/// <summary>
/// The platform behind the games account. A key signs in; ranks, goals and friends are those of the game's own server,
/// which has counted them itself: a reported score only stands if the server knows of it.
/// </summary>
public sealed class GamesPlatform
{
    const double kWhole = 100;

    public static GamesPlatform Instance { get; } = new();

    public GameHubLocalUser? LocalUser { get; private set; }

    /// <summary>Proves to this server that the key is the player's; empty if he did not have to show it since the start.</summary>
    public string Proof { get; private set; } = "";

    /// <summary>He brought the key along, and so expects that it leads somewhere.</summary>
    public bool IsKeyTyped { get; private set; }

    /// <summary>The player's hero; null until it is known.</summary>
    public Texture? Picture
    {
        get
        {
            if (GameManager.GetInstance().CurrentHero is not { } hero) return null;
            return IconManager.Instance.GetHeroIconSprite(hero.Configuration.HeroName, isProfile: true) is { } portrait ? Texture.Read(portrait.ToPng()) : null;
        }
    }

    /// <summary>Asks for the key only if none opens the player's account yet.</summary>
    public void Authenticate(Action<bool> callback)
    {
        if (VLSDKManager.CurrentPlayer?.GetProfileIdentityForType(VLProfileType.GOOGLEPLAYER) is { } known)
        {
            SignIn(known.profileId);
            callback(true);
        }
        else AskForKey(callback).Forget();
    }

    public void SignOut() => (LocalUser, Proof, IsKeyTyped) = (null, "", false);

    public void LoadFriends(Action<bool> callback)
    {
        if (LocalUser is not { } user) callback(false);
        else VLFriendManager.Instance.Refresh(VLConstants.ClientGameId, (success, _, friends) =>
        {
            if (success) user.SetFriends([.. (friends ?? []).Select(ProfileOf)]);
            callback(success);
        });
    }

    public void ShowLeaderboard() => LeaderBoardScreen.Open(ofSeason: false, ScreenId.HomeScreenId.name);
    public void ShowAchievements() => PumblePassScreen.Open(missions: true).Forget();

    /// <summary>The callback gets the player's own row, or null.</summary>
    public void LoadScore(string leaderboardId, Action<VLLeaderboardEntry?> callback) =>
        VLSDKManager.Instance.FetchLatestLeaderboard(leaderboardId, 1, 1, page => callback(page.Response?.MyLeaderboardEntry));

    public void ReportScore(long score, string leaderboardId, Action<bool> callback) =>
        LoadScore(leaderboardId, mine => callback(mine != null && mine.Score >= score));

    public void LoadAchievements(Action<IReadOnlyList<IMission>> callback) => Load(callback).Forget();

    /// <param name="progress">Of a hundred.</param>
    public void ReportProgress(string achievementId, double progress, Action<bool> callback) =>
        LoadAchievements(all => callback(all.Any(goal => goal.id == achievementId && goal.currentValue * kWhole >= progress * goal.targetValue)));

    static async Task Load(Action<IReadOnlyList<IMission>> callback)
    {
        await GameManager.GetInstance().BattlePassManager.FetchCurrentBattlePass(false);
        callback(MissionManager.Instance.Missions);
    }

    /// <summary>At the start of the game there is nobody to answer before home is open.</summary>
    async Task AskForKey(Action<bool> callback)
    {
        while (Scenes.Active != QZ_UI_Screen_Strings.kMainMenuSceneName || UIManager.Instance.GetTopScreen() == null) await Task.Yield();
        var (key, isTyped) = await GamesAccountPopup.Open();
        if (key != null)
        {
            SignIn(key.Id);
            (Proof, IsKeyTyped) = (key.ProofFor(ServerTrust.Fingerprint), isTyped);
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
