using Client;
using QZ_MiniTasks;

namespace QZ_UIScreens;

/// <summary>Shows the items that an event unlocks, and the number of wins that each of them needs.</summary>
public sealed class EventRewardsScreen : PopUp, IListSource
{
    const string kData = "data", kOrder = "order", kWins = "wins";
    const int numOfCardViewable = 4;
    const float kMoveTime = 0.5f;

    [Field] Button mBackScreenBtn = null!;
    [Field] ScrollList m_scrollView = null!;
    [Field] Template m_eventRewardCard = null!;
    [Field] Button m_nextBtn = null!;
    [Field] Button m_previousBtn = null!;

    EventScreenInputData mInput = new();
    List<GameElement> sortedItems = [];

    static GameManager Game => GameManager.GetInstance();

    /// <param name="previous">Screen that opens when the player leaves the event's page; null for the list of all events.</param>
    /// <param name="listLeadsBackTo">Screen that opens when the player leaves the list of all events.</param>
    public static void Open(GameEventEntryDetail detail, PopUp.Id? previous, PopUp.Id? listLeadsBackTo) =>
        UIManager.Instance.QueuePush(ScreenId.EventRewardDetailsScreenId,
            new()
            {
                [kData] = new EventScreenInputData
                {
                    EventEntryDetails = [detail],
                    Id = detail.eventEntry!.Id,
                    PreviousScreenId = previous,
                    ListPreviousScreenId = listLeadsBackTo
                }
            },
            shouldHideCurrentScreen: true);

    public override void OnSetup()
    {
        QZ_SoundManager.Instance.PlayBgClip();
        mBackScreenBtn.Tapped += OnBackBtnClicked;
        m_nextBtn.Tapped += OnNextButtonClicked;
        m_previousBtn.Tapped += OnPreviousBtnClicked;
        m_scrollView.Changed += _ => UpdateScrollButtonState();
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        if (data.TryGet(kData, out EventScreenInputData? input) && input != null) mInput = input;
        var detail = mInput.EventEntryDetails.FirstOrDefault() ?? GameEventManager.GetInstance()?.GetEventDetails(mInput.Id);
        sortedItems = [.. GameElementManager.GetGameElements(detail?.eventCustomData?.unlocked ?? []).OrderBy(item => NumberOf(item, kOrder))];
        // Centres the cards if they don't fill the view.
        int missingCards = Math.Max(0, numOfCardViewable - sortedItems.Count);
        float margin = m_scrollView.Rect.Size.X * missingCards / numOfCardViewable / 2;
        m_scrollView.Padding = new(Left: margin, Right: margin, Top: 0, Bottom: 0);
        m_scrollView.Source = this;
        // Called later, since the list isn't filled yet.
        Schedule(UpdateScrollButtonState, after: 0);
    }

    public override void OnPop() => PopFinished();

    public int GetNumberOfCells(ScrollList list) => sortedItems.Count;
    public float GetCellViewSize(ScrollList list, int dataIndex) => list.Rect.Size.X / numOfCardViewable;

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        var card = (EventRewardCard)list.GetCell(m_eventRewardCard);
        var item = sortedItems[dataIndex];
        bool isFirst = dataIndex == 0, isLast = dataIndex == sortedItems.Count - 1;
        bool isUnlocked = Game.IsItemUnlocked(item.Id);
        bool isNextUnlocked = !isLast && Game.IsItemUnlocked(sortedItems[dataIndex + 1].Id);
        card.InitializeEventRewardCard(item, NumberOf(item, kWins), isFirst, isLast, isUnlocked, isNextUnlocked);
        return card;
    }

    /// <summary>A number from the item's unlock condition; 0 if there is none.</summary>
    static int NumberOf(GameElement item, string name)
    {
        if (item.UnlockConditions?.FirstOrDefault() is not { ValueKind: System.Text.Json.JsonValueKind.Object } condition) return 0;
        return condition.TryGetProperty(name, out var number) ? number.GetInt32() : 0;
    }

    void OnNextButtonClicked() => Turn(m_nextBtn, IndexForNextButton());
    void OnPreviousBtnClicked() => Turn(m_previousBtn, IndexForPreviousBtn());

    // The next two methods return the index of the card that will be at the right edge after scrolling.
    int IndexForNextButton()
    {
        int lastOfNextPage = m_scrollView.First + 2 * numOfCardViewable - 1;
        return Math.Min(lastOfNextPage, sortedItems.Count - 1);
    }

    int IndexForPreviousBtn()
    {
        int lastOfPreviousPage = m_scrollView.First - 1;
        return Math.Max(lastOfPreviousPage, numOfCardViewable - 1);
    }

    void Turn(Button button, int target) => QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(button.Node, AudioClipHandler.ClickDefault,
        () => m_scrollView.JumpTo(target, viewShare: 1, cellShare: 1, time: kMoveTime, done: UpdateScrollButtonState));

    /// <summary>Shows the arrow buttons if the cards don't fit into the view. At either end of the list, one of them is disabled.</summary>
    void UpdateScrollButtonState()
    {
        bool canScroll = sortedItems.Count > numOfCardViewable;
        m_nextBtn.Node.Active = canScroll;
        m_previousBtn.Node.Active = canScroll;
        m_previousBtn.Interactable = m_scrollView.Factor > 0.01f;
        m_nextBtn.Interactable = m_scrollView.Factor < 0.99f;
    }

    void OnBackBtnClicked()
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickBack);
        EventSeasonDetailScreen.Open(mInput.Id, mInput.PreviousScreenId, mInput.ListPreviousScreenId);
    }
}
