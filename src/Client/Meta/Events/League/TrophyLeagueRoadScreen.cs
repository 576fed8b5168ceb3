using System.Globalization;
using QZ_MiniTasks;

namespace Client;

/// <summary>Shows the divisions of the trophy league and their crates as a pile that the player climbs, with the highest division at the top.</summary>
public sealed class TrophyLeagueRoadScreen : PopUp, IListSource
{
    const string kCallback = "callback";
    const float kRowHeight = 470, kMoveTime = 0.5f, kBottom = 1;

    [Field] Button m_backBtn = null!;
    [Field] ScrollList m_scrollView = null!;
    [Field] Template m_trophyRoadReward = null!;
    [Field] Button m_goCurrentLvlBtn = null!;
    [Field] Label mTrophies = null!;

    List<TrophyLeagueLevelDetails> levelDetailsList = [];
    Action? callback;

    static GameManager Game => GameManager.GetInstance();

    public override void OnSetup()
    {
        m_backBtn.Tapped += OnBackBtnClicked;
        m_goCurrentLvlBtn.WhenPressed(AudioClipHandler.ClickPositive, () => MoveScrollToLevel(ProfileStats.Mine.GetTrophyLeagueDivision(), kMoveTime));
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        data.TryGet(kCallback, out callback);
        mTrophies.Text = ProfileStats.Mine.GetTrophies().ToString(CultureInfo.InvariantCulture);
        Load().Forget();
    }

    public override void OnPop() => PopFinished();

    public int GetNumberOfCells(ScrollList list) => levelDetailsList.Count;
    public float GetCellViewSize(ScrollList list, int dataIndex) => kRowHeight;

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        var row = (TrophyRaodReward)list.GetCell(m_trophyRoadReward);
        row.Init(levelDetailsList[^(dataIndex + 1)], GetLowestClaimableLevel, ResetData);
        return row;
    }

    // Returns -1 if no crate can be claimed. Despite its name, IsLeagueRewardClaimed is true while the crate can still be claimed.
    int GetLowestClaimableLevel() => levelDetailsList.Find(step => Game.TrophyLeagueManager.IsLeagueRewardClaimed(step.Level))?.Level ?? -1;

    /// <summary>Shows the league, then fetches which crates can be claimed. Closes the screen if there is no league to show.</summary>
    async Task Load()
    {
        var league = await Game.TrophyLeagueManager.FetchCurrentTrophyLeague(fetchCached: true).For(this);
        if (league?.GetLeagueLevels() is not { Levels: { Count: > 0 } levels })
        {
            QZPopUpManager.Instance?.ShowNotice(ErrorMessages.GENERIC_ERROR_MESSAGE);
            OnBackBtnClicked();
            return;
        }
        levelDetailsList = levels;
        m_scrollView.Source = this;
        m_scrollView.Reload(factor: 0);
        int division = ProfileStats.Mine.GetTrophyLeagueDivision();
        // Begins one division lower and scrolls up, as if the player had just climbed the last one.
        MoveScrollToLevel(Math.Max(0, division - 1), time: 0);
        MoveScrollToLevel(division, kMoveTime);
        if (await Game.TrophyLeagueManager.FetchLeagueEscrows().For(this)) ResetData();
    }

    void ResetData() => m_scrollView.RefreshCells();

    void MoveScrollToLevel(int level, float time)
    {
        // Levels are numbered from 0, and the highest is in the first row.
        int row = levelDetailsList.Count - 1 - level;
        m_scrollView.JumpTo(row, viewShare: kBottom, cellShare: kBottom, time: time);
    }

    void OnBackBtnClicked()
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickBack);
        UIManager.Instance.CloseScreen(id);
        if (callback != null) callback();
        else WayBack.ToMenu();
    }
}
