using System.Globalization;
using Client;
using QZ_MiniTasks;

namespace QZ_UIScreens;

/// <summary>One name on the bill: rank, face, name, league and score.</summary>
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

    /// <summary>For the first, the second, the third, all others, and the player himself.</summary>
    [Field] List<Color> gradientList = [];

    /// <summary>The same on the board of the season; between the last two stands what lies beyond the zone that counts.</summary>
    [Field] List<Color> mSeasonColors = [];

    VLLeaderboardEntry? _leaderboardEntry;

    static GameManager Game => GameManager.GetInstance();

    protected override void OnCreated() => mAvatarBtn.Tapped += OnAvatarClicked;

    /// <param name="qualifyInfo">What all down to this row have reached; none for most.</param>
    public void InitialiseRow(VLLeaderboardEntry entry, bool isMyPlayer, string? qualifyInfo, bool bpLb)
    {
        _leaderboardEntry = entry;
        mName.Text = Label.Escape(entry.DisplayName) + (isMyPlayer ? " (YOU)" : "");
        mName.Style = bpLb && !isMyPlayer ? "heading" : "tag";
        mScore.Text = entry.Score.ToString(CultureInfo.InvariantCulture);
        SetPlayerRank(entry.Position, isMyPlayer, bpLb);
        mZone.Active = qualifyInfo != null;
        if (qualifyInfo != null)
        {
            mZoneText.Text = entry.Position <= kMedals
                ? ScriptLocalization.Get("THE PODIUM")
                : string.Format(CultureInfo.InvariantCulture, ScriptLocalization.Get("Qualifier zone to <color=#FFD200>{0}</color>"),
                    ScriptLocalization.Get(qualifyInfo));
        }
        if (entry.Game is not { } record) return;
        IconManager.Instance.SetHeroIcon(mHero, Game.HeroManager?.BuildPlayerHero(record)?.Configuration.HeroName ?? "", true);
        mFrame.Sprite = IconManager.Instance.GetProfileFrame(record);
        mFrame.Node.Active = mFrame.Sprite != null;
        var stats = new ProfileStats(record);
        trophyLeague.SetOrUpdateLeagueData(
            stats.GetTrophyLeague(), GameSettingsManager.ConfigDetails.GetTrophyLeagueDivisionValue(stats.GetTrophyLeagueDivision()));
    }

    void SetPlayerRank(int rank, bool isMyPlayer, bool bpLb)
    {
        bool hasMedal = rank is >= 1 and <= kMedals;
        mMedal.Node.Active = hasMedal;
        if (hasMedal) mMedal.Sprite = mMedals[rank - 1];
        mRank.Text = hasMedal ? "" : $"#{rank.ToString(CultureInfo.InvariantCulture)}";
        var colors = bpLb ? mSeasonColors : gradientList;
        bool isBeyond = bpLb && rank > GameSettingsManager.ConfigDetails.EventLeaderboardWinZone;
        mSlat.Color = isMyPlayer ? colors[^1] : hasMedal ? colors[rank - 1] : colors[isBeyond ? kMedals + 1 : kMedals];
    }

    void OnAvatarClicked()
    {
        if (_leaderboardEntry is not { } entry || entry.PlayerId == VLSDKManager.PlayerId) return;
        QZ_SoundManager.Instance.PlayButtonClickClip();
        var user = VLUser.GetUser(entry.PlayerId, entry.DisplayName, "", 0, OnlineStatus.InGame);
        QZPopUpManager.Instance?.ShowPlayerProfileInfoScreen(new PlayerProfileInfo(false, user, entry.Game));
    }
}
