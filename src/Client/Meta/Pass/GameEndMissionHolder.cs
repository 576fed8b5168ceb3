using VelMora.Core;

namespace Client;

/// <summary>Shows missions at the end of a match, and how far they have advanced. <see cref="Pick"/> selects them.</summary>
public sealed class GameEndMissionHolder : Component, IListSource
{
    const int kVisibleCards = 3;
    const float kCardWidth = 244, kReadingTime = 3, kSlideTime = 0.7f, kEndMargin = 0.1f;

    [Field] ScrollList mList = null!;
    [Field] Template mCard = null!;
    [Field] Button m_leftBtn = null!;
    [Field] Button m_rightBtn = null!;

    /// <summary>Progress from which the card of a mission counts up to the current one, by mission id.</summary>
    readonly Dictionary<string, int> mShownValues = [];
    List<IMission> missionList = [];

    /// <summary>
    /// Picks the missions that have advanced, finished ones first. If there is only one or none, adds other unfinished missions. Golden missions are
    /// picked only for players with the golden pass.
    /// </summary>
    public static List<IMission> Pick(List<IMission> missions, IReadOnlyDictionary<string, int> lastValues, bool hasGoldenPass)
    {
        var available = hasGoldenPass ? missions : missions.FindAll(mission => !mission.IsGolden);
        var picked = available.FindAll(mission => lastValues.TryGetValue(mission.id, out int last) && last != mission.currentValue);
        if (picked.Count <= 1)
        {
            var unfinished = available.Except(picked).Where(mission => !mission.isCompleted).ToList();
            picked.AddRange(unfinished.Take(kVisibleCards - picked.Count));
        }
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
        missionList = missions;
        Node.Active = true;
        foreach (var mission in missions)
        {
            mShownValues[mission.id] = game.GetMissionValue(mission.id);
            // After the next match, the cards count from here.
            game.UpdateMissionsInfo(mission.id, mission.currentValue);
        }
        mList.Source = this;
        mList.Reload(factor: 0);
        OnScrollValueChanged(position: Vector2.Zero);
        if (missions.Count > kVisibleCards) Schedule(ShowTheRest, kReadingTime);
    }

    public int GetNumberOfCells(ScrollList list) => missionList.Count;
    public float GetCellViewSize(ScrollList list, int dataIndex) => kCardWidth;

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        var card = (MissionCard)list.GetCell(mCard);
        var mission = missionList[dataIndex];
        card.SetGameEndStateMissionInfo(mission, from: mShownValues[mission.id], turn: dataIndex % kVisibleCards);
        // A card that is scrolled into view again doesn't count up again.
        mShownValues[mission.id] = mission.currentValue;
        return card;
    }

    void ShowNextPage(int step)
    {
        Unschedule(ShowTheRest);
        mList.JumpTo(mList.First + step * kVisibleCards, time: kSlideTime);
    }

    /// <summary>Shows an arrow on each side where there are more missions.</summary>
    /// <param name="position">Scroll position. Its X goes from 0 at the first mission to 1 at the last one.</param>
    void OnScrollValueChanged(Vector2 position)
    {
        bool isLong = missionList.Count > kVisibleCards;
        m_leftBtn.Node.Active = isLong && position.X > kEndMargin;
        m_rightBtn.Node.Active = isLong && position.X < 1 - kEndMargin;
    }

    /// <summary>Scrolls to the last mission, unless the player has scrolled already.</summary>
    void ShowTheRest()
    {
        bool isAtStart = mList.Offset < 1; // in canvas units
        int hiddenCards = missionList.Count - kVisibleCards;
        if (isAtStart) mList.JumpTo(missionList.Count - 1, viewShare: 1, cellShare: 1, time: kSlideTime * hiddenCards);
    }
}
