namespace QZ_MiniTasks.KnifeSort;

/// <summary>Everything into its own place.</summary>
public sealed class MatchItemGamePlayController : QZMiniTaskBaseDetails
{
    /// <summary>Just after the panel has come to rest: the hint aims at a place of the screen.</summary>
    const float kArranged = 0.3f;
    const float kHintDelay = 3, kHintMoves = 2;

    [Field] Template m_ItemPrefab = null!;
    [Field] StepLayout m_draggableItemHolder = null!;
    [Field] Node m_fixedItemHolder = null!, mMoveObject = null!;
    [Field] int m_ItemCount = 5;

    readonly List<MatchItem> mKnives = [], mSlots = [];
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
        foreach (var id in GetDerangedKnivesSeq()) mKnives.Add(Make(m_draggableItemHolder.Node, MatchItemType.DraggableItem, id));
        this.After(kArranged, EnableDrag);
    }

    void InitializeFixedItems()
    {
        foreach (var id in QZ_MiniTasksManager.GenerateSequenceWithoutRepeation(Enumerable.Range(0, m_ItemCount), m_ItemCount))
            mSlots.Add(Make(m_fixedItemHolder, MatchItemType.FixedItem, id));
    }

    /// <summary>From now on they stay where they lie.</summary>
    void EnableDrag()
    {
        m_draggableItemHolder.Enabled = false;
        ShowTutorial();
    }

    protected override void OnDisabled()
    {
        StopTutorial();
        foreach (var item in mKnives.Concat(mSlots)) item.Node.Destroy();
        mKnives.Clear();
        mSlots.Clear();
    }

    public void StopTutorial()
    {
        Tween.StopAll(mMoveObject);
        mMoveObject.Active = false;
    }

    public void CheckForTaskCompletion()
    {
        if (++mNumberOfItemsFittedInPlace == m_ItemCount) Host.EndMiniTask(0.5f);
    }

    /// <summary>Any order in which nothing stands at its own number.</summary>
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
        if (mNumberOfItemsFittedInPlace > 0 || mKnives.Exists(knife => knife.isDragged)) return;
        var from = mKnives[0].TutorialRefPoint;
        var to = mSlots.Find(slot => slot.mItemId == mKnives[0].mItemId)!.TutorialRefPoint;
        mMoveObject.WorldPosition = from;
        mMoveObject.FlyTo(to.X, to.Y, kHintMoves).After(kHintDelay).OnStart(() => mMoveObject.Active = true).Loop(-1);
    }
}
