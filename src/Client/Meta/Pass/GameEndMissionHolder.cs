using VelMora.Core;

namespace Client;

/// <summary>The strip of missions after a match: those that have moved, else what there is to do.</summary>
public sealed class GameEndMissionHolder : Component, IListSource
{
    const int kInView = 3;
    const float kCard = 244, kReadingTime = 3, kSlide = 0.7f, kEdge = 0.1f;

    [Field] ScrollList mList = null!;
    [Field] Template mCard = null!;
    [Field] Button m_leftBtn = null!;
    [Field] Button m_rightBtn = null!;

    readonly Dictionary<string, int> mShownValues = [];
    List<IMission> missionList = [];

    /// <summary>Finished ones first. A single one that moved gets company. None that would not be paid.</summary>
    public static List<IMission> Pick(List<IMission> missions, IReadOnlyDictionary<string, int> lastValues, bool hasGoldenPass)
    {
        if (!hasGoldenPass) missions = missions.FindAll(mission => !mission.IsGolden);
        var picked = missions.FindAll(mission => lastValues.TryGetValue(mission.id, out int last) && last != mission.currentValue);
        if (picked.Count <= 1) picked.AddRange([.. missions.Except(picked).Where(mission => !mission.isCompleted).Take(kInView - picked.Count)]);
        return [.. picked.OrderByDescending(mission => mission.isCompleted)];
    }

    protected override void OnCreated()
    {
        m_leftBtn.Tapped += () => ShowNextPage(-1);
        m_rightBtn.Tapped += () => ShowNextPage(1);
        mList.Scrolling += _ => OnScrollValueChanged(mList.Place);
    }

    public void SetMissionHolder(List<IMission> missions)
    {
        var game = GameManager.GetInstance();
        (missionList, Node.Active) = (missions, true);
        foreach (var mission in missions)
        {
            mShownValues[mission.id] = game.GetMissionValue(mission.id);
            game.UpdateMissionsInfo(mission.id, mission.currentValue);
        }
        mList.Source = this;
        mList.Reload(0);
        OnScrollValueChanged(default);
        if (missions.Count > kInView) Schedule(ShowTheRest, kReadingTime);
    }

    public int GetNumberOfCells(ScrollList list) => missionList.Count;
    public float GetCellViewSize(ScrollList list, int dataIndex) => kCard;

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        var (card, mission) = ((MissionCard)list.GetCell(mCard), missionList[dataIndex]);
        card.SetGameEndStateMissionInfo(mission, mShownValues[mission.id], dataIndex % kInView);
        mShownValues[mission.id] = mission.currentValue;
        return card;
    }

    void ShowNextPage(int step)
    {
        Unschedule(ShowTheRest);
        mList.JumpTo(mList.First + step * kInView, time: kSlide);
    }

    /// <summary>Where there is more, an arrow points to it.</summary>
    void OnScrollValueChanged(Vector2 position)
    {
        bool isLong = missionList.Count > kInView;
        m_leftBtn.Node.Active = isLong && position.X > kEdge;
        m_rightBtn.Node.Active = isLong && position.X < 1 - kEdge;
    }

    /// <summary>Unless the player has found them himself.</summary>
    void ShowTheRest()
    {
        if (mList.Offset < 1) mList.JumpTo(missionList.Count - 1, 1, 1, time: kSlide * (missionList.Count - kInView));
    }
}
