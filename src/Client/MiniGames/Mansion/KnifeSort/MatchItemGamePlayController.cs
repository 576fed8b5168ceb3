namespace QZ_MiniTasks.KnifeSort;

/// <summary>Mini-game in which the player puts each knife or cookie into the place made for it.</summary>
public sealed class MatchItemGamePlayController : QZMiniTaskBaseDetails
{
    /// <summary>
    /// Seconds until the layout is switched off and the hint is prepared. The hint uses positions on the screen, so the panel of the mini-game must have
    /// finished sliding in by then.
    /// </summary>
    const float kLayoutTime = 0.3f;
    const float kHintDelay = 3, kHintMoveTime = 2;

    [Field] Template m_ItemPrefab = null!;
    [Field] StepLayout m_draggableItemHolder = null!;
    [Field] Node m_fixedItemHolder = null!, mMoveObject = null!;
    [Field] int m_ItemCount = 5;

    readonly List<MatchItem> mLooseItems = [], mSlots = [];
    int mNumberOfItemsFittedInPlace;

    protected override void OnEnabled()
    {
        mNumberOfItemsFittedInPlace = 0;
        InitializeDraggableItems();
        InitializeFixedItems();
    }

    void InitializeDraggableItems()
    {
        m_draggableItemHolder.Enabled = true;
        foreach (var id in GetDerangedKnivesSeq()) mLooseItems.Add(Make(m_draggableItemHolder.Node, MatchItemType.DraggableItem, id));
        this.After(kLayoutTime, EnableDrag);
    }

    void InitializeFixedItems()
    {
        foreach (var id in QZ_MiniTasksManager.GenerateSequenceWithoutRepeation(Enumerable.Range(0, m_ItemCount), m_ItemCount))
            mSlots.Add(Make(m_fixedItemHolder, MatchItemType.FixedItem, id));
    }

    /// <summary>Switches off the layout, which would move the items while they are dragged, and prepares the hint.</summary>
    void EnableDrag()
    {
        m_draggableItemHolder.Enabled = false;
        ShowTutorial();
    }

    protected override void OnDisabled()
    {
        StopTutorial();
        foreach (var item in mLooseItems.Concat(mSlots)) item.Node.Destroy();
        mLooseItems.Clear();
        mSlots.Clear();
    }

    public void StopTutorial()
    {
        Tween.StopAll(mMoveObject);
        mMoveObject.Active = false;
    }

    /// <summary>Counts an item that was put into its place. The last one ends the mini-game.</summary>
    public void CheckForTaskCompletion()
    {
        mNumberOfItemsFittedInPlace++;
        if (mNumberOfItemsFittedInPlace == m_ItemCount) Host.EndMiniTask(delay: 0.5f);
    }

    /// <summary>
    /// Returns a random order in which no item is at the position of its own number. Since the slots are shuffled, too, an item may still be at the position
    /// of its slot.
    /// </summary>
    List<int> GetDerangedKnivesSeq()
    {
        while (true)
        {
            var order = QZ_MiniTasksManager.GenerateSequenceWithoutRepeation(Enumerable.Range(0, m_ItemCount), m_ItemCount);
            if (!order.Where((id, at) => id == at).Any()) return order;
        }
    }

    MatchItem Make(Node holder, MatchItemType knifeType, int knifeId)
    {
        var item = m_ItemPrefab.Make(holder).Get<MatchItem>()!;
        item.InitializeItem(this, knifeType, knifeId);
        return item;
    }

    void ShowTutorial()
    {
        if (mNumberOfItemsFittedInPlace > 0 || mLooseItems.Exists(loose => loose.isDragged)) return;
        var from = mLooseItems[0].TutorialRefPoint;
        var to = mSlots.Find(slot => slot.mItemId == mLooseItems[0].mItemId)!.TutorialRefPoint;
        mMoveObject.WorldPosition = from;
        mMoveObject.FlyTo(to.X, to.Y, kHintMoveTime).After(kHintDelay).OnStart(() => mMoveObject.Active = true).Loop(times: -1);
    }
}
