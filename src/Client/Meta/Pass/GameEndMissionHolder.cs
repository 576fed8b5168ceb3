using Mission = VelMora.Core.Models.Mission;

namespace Client;

/// <summary>The strip of missions after a match: those that have moved, else what there is to do.</summary>
public sealed class GameEndMissionHolder : Component, IListSource
{
    const int kInView = 3;
    const float kCard = 244, kReadingTime = 3, kSlide = 0.7f;

    [Field] ScrollList mList = null!;
    [Field] Template mCard = null!;

    readonly Dictionary<string, int> mShownValues = [];
    List<Mission> mMissions = [];

    /// <summary>Finished ones first. A single one that moved gets company.</summary>
    public static List<Mission> Pick(List<Mission> missions, IReadOnlyDictionary<string, int> lastValues)
    {
        var picked = missions.FindAll(mission => lastValues.TryGetValue(mission.id, out int last) && last != mission.currentValue);
        if (picked.Count <= 1) picked.AddRange([.. missions.Except(picked).Where(mission => !mission.isCompleted).Take(kInView - picked.Count)]);
        return [.. picked.OrderByDescending(mission => mission.isCompleted)];
    }

    public void SetMissionHolder(List<Mission> missions)
    {
        var game = GameManager.GetInstance();
        (mMissions, Node.Active) = (missions, true);
        foreach (var mission in missions)
        {
            mShownValues[mission.id] = game.GetMissionValue(mission.id);
            game.UpdateMissionsInfo(mission.id, mission.currentValue);
        }
        mList.Source = this;
        mList.Reload(0);
        if (missions.Count > kInView) Schedule(ShowTheRest, kReadingTime);
    }

    public int GetNumberOfCells(ScrollList list) => mMissions.Count;
    public float GetCellViewSize(ScrollList list, int dataIndex) => kCard;

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        var (card, mission) = ((MissionCard)list.GetCell(mCard), mMissions[dataIndex]);
        card.Show(mission, mShownValues[mission.id], dataIndex % kInView);
        mShownValues[mission.id] = mission.currentValue;
        return card;
    }

    /// <summary>Unless the player has found them himself.</summary>
    void ShowTheRest()
    {
        if (mList.Offset < 1) mList.JumpTo(mMissions.Count - 1, 1, 1, time: kSlide * (mMissions.Count - kInView));
    }
}
