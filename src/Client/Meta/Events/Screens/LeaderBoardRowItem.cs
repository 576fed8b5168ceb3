using System.Globalization;
using Client;
using QZ_MiniTasks;

namespace QZ_UIScreens;

/// <summary>A row of a leaderboard: rank, hero, name, league and score.</summary>
public sealed class LeaderBoardRowItem : BaseCellView
{
    const int kMedals = 3;

    [Field] Graphic mSlat = null!;
    [Field] Image mMedal = null!;
    [Field] Label mRank = null!;
    [Field] Button mAvatarBtn = null!;
    [Field] Image mHero = null!;
    [Field] Image mFrame = null!;
    [Field] Label mName = null!;
    [Field] Label mScore = null!;
    [Field] TrophyLeagueScript trophyLeague = null!;
    [Field] Node mZone = null!;
    [Field] Label mZoneText = null!;

    [Field] List<Sprite> mMedals = [];

    /// <summary>Background colours of the first three ranks and of all others.</summary>
    [Field] List<Color> gradientList = [];

    /// <summary>Background colours in the season's leaderboard: of the first three ranks, of the others, and of those outside the qualifying zone.</summary>
    [Field] List<Color> mSeasonColors = [];

    /// <summary>Background colours of the player's own row: the usual one, and the one outside the season's qualifying zone.</summary>
    [Field] List<Color> gradientBGList = [];

    VLLeaderboardEntry? _leaderboardEntry;
    bool _isMyPlayer, isBpLeaderboard;

    static GameManager Game => GameManager.GetInstance();

    protected override void OnCreated() => mAvatarBtn.Tapped += OnAvatarClicked;

    /// <param name="qualifyInfo">
    /// What the players down to this row qualify for, as shown on the mark below the row; null if there is no mark. The mark below the podium has a text of its
    /// own.
    /// </param>
    /// <param name="bpLb">True in a leaderboard of the season pass.</param>
    public void InitialiseRow(VLLeaderboardEntry leaderboardEntry, bool isMyPlayer, string? qualifyInfo, bool bpLb)
    {
        _leaderboardEntry = leaderboardEntry;
        _isMyPlayer = isMyPlayer;
        isBpLeaderboard = bpLb;
        SetPlayerName(leaderboardEntry.DisplayName);
        mScore.Text = leaderboardEntry.Score.ToString(CultureInfo.InvariantCulture);
        SetPlayerRank(leaderboardEntry.Position);
        mZone.Active = qualifyInfo != null;
        if (qualifyInfo != null)
        {
            if (leaderboardEntry.Position <= kMedals) mZoneText.Text = ScriptLocalization.Get("THE PODIUM");
            else mZoneText.Text = ScriptLocalization.Format("Qualifier zone to <color=#FFD200>{0}</color>", ScriptLocalization.Get(qualifyInfo));
        }
        if (leaderboardEntry.Game is not { } record) return;
        SetPlayerAvatar(record);
        SetLeagueData(new ProfileStats(record));
    }

    void SetPlayerName(string name)
    {
        mName.Text = Label.Escape(name) + (_isMyPlayer ? " (YOU)" : "");
        mName.Style = isBpLeaderboard ? "heading" : "tag";
    }

    void SetPlayerRank(int rank)
    {
        bool hasMedal = rank is >= 1 and <= kMedals;
        mMedal.Node.Active = hasMedal;
        if (hasMedal) mMedal.Sprite = mMedals[rank - 1];
        mRank.Text = hasMedal ? "" : $"#{rank.ToString(CultureInfo.InvariantCulture)}";
        ChangeRankBgColor(mSlat, rank);
    }

    void ChangeRankBgColor(Graphic img, int rank)
    {
        bool isBeyondZone = isBpLeaderboard && rank > GameSettingsManager.ConfigDetails.EventLeaderboardWinZone;
        if (_isMyPlayer)
        {
            img.Color = gradientBGList[isBeyondZone ? 1 : 0];
            return;
        }
        var colors = isBpLeaderboard ? mSeasonColors : gradientList;
        bool hasMedal = rank is >= 1 and <= kMedals;
        // The list has a colour for each medal, then one for all other ranks, and then one for ranks outside the zone.
        int indexWithoutMedal = isBeyondZone ? kMedals + 1 : kMedals;
        img.Color = colors[hasMedal ? rank - 1 : indexWithoutMedal];
    }

    void SetPlayerAvatar(VLPlayerGame playerGame)
    {
        IconManager.Instance.SetHeroIcon(mHero, Game.HeroManager?.BuildPlayerHero(playerGame)?.Configuration.HeroName ?? "", isProfile: true);
        CheckForFrame(playerGame);
    }

    void CheckForFrame(VLPlayerGame inventory)
    {
        mFrame.Sprite = IconManager.Instance.GetProfileFrame(inventory);
        mFrame.Node.Active = mFrame.Sprite != null;
    }

    void SetLeagueData(ProfileStats stats) => trophyLeague.SetOrUpdateLeagueData(
        stats.GetTrophyLeague(), GameSettingsManager.ConfigDetails.GetTrophyLeagueDivisionValue(stats.GetTrophyLeagueDivision()));

    void OnAvatarClicked()
    {
        if (_leaderboardEntry is not { } entry || _isMyPlayer) return;
        QZ_SoundManager.Instance.PlayButtonClickClip();
        // The leaderboard doesn't contain the time of the last sign-in and the online status. The profile doesn't show them.
        var user = VLUser.GetUser(entry.PlayerId, entry.DisplayName, picUrl: "", lastSigninTime: 0, OnlineStatus.InGame);
        QZPopUpManager.Instance?.ShowPlayerProfileInfoScreen(new PlayerProfileInfo(isMyPlayer: false, user, entry.Game));
    }
}
