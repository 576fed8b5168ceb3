/*
 * Displays one GridItem in a cell that can be filled again and again, and reports taps on it.
 * SetItemInfo compares the new item with the one held before, to decide which marks are animated,
 * and leaves the drawing of the marks to GridItemButtonInfo. UpdateSelection changes only the
 * selection frame.
 */
namespace Client;

/// <summary>A cell in a grid of items.</summary>
public sealed class InventoryItem : Component
{
    const float kHoverScale = 1.05f, kHoverTime = 0.12f, kPopScale = 0.8f, kPopTime = 0.2f;

    static readonly Color sNotOwned = Color.Parse("#9A90C4")!.Value;

    [Field] Button posBtn = null!;
    [Field] GridItemButtonInfo info = new();
    [Field] List<RarityLayoutGroup> RarityLayouts = [];

    /// <summary>
    /// Replaced on each SetItemInfo. The handler in OnCreated is attached once and reads this field
    /// at the tap, so refilling a cell doesn't add handlers.
    /// </summary>
    Action<GridItem>? mTapped;
    GridItem? mItem;

    string currentItemId => mItem?.Id ?? "";

    protected override void OnCreated() => posBtn.Tapped += () =>
    {
        // A colour that another player in the room has can't be chosen.
        if (mItem is { IsUsed: false } item) mTapped?.Invoke(item);
    };

    protected override void OnPointerEnter(Pointer p) => Node.ScaleTo(kHoverScale, kHoverScale, kHoverTime);
    protected override void OnPointerExit(Pointer p) => Node.ScaleTo(1, 1, kHoverTime);

    public void SetItemInfo(GridItem item, bool isSelected, Action<GridItem> tapped)
    {
        // The item's last state; null if the cell showed another item.
        var lastState = currentItemId == item.Id ? mItem : null;
        // Read before the frame is updated below. If the cell goes from item A to a selected item
        // B, this is false and the frame is animated.
        bool wasSelected = lastState != null && info.Selected is { Active: true };
        mItem = item;
        mTapped = tapped;
        Node.Name = item.Id;
        SetInfoButton(item);
        // Animated only if the same item was shown unequipped before; an equipped item that enters
        // a reused cell just gets its mark.
        info.EnableEquipped(item.IsEquipped, isNew: lastState is { IsEquipped: false });
        info.EnableSelectedForParts(isSelected, isNew: !wasSelected);
        info.EnableCrossForUsed(item.IsUsed);
        info.ShowLock(item.IsLocked);
        info.ShowAlertBadge(item.Badge);
        if (info.mName != null) info.mName.Text = item.Name;
        if (info.Quantity != null) info.Quantity.Text = item.Quantity > 1 ? $"x{item.Quantity}" : "";
        if (item.Tag == "") info.HideItemTag();
        else info.ShowItemTag(item.Tag);
    }

    public void UpdateSelection(string itemId) => info.EnableSelectedForParts(itemId == currentItemId, isNew: true);

    /// <summary>Makes the cell grow into place, after a delay in seconds.</summary>
    public void PopIn(float delay)
    {
        Tween.StopAll(Node);
        Node.Scale = new(kPopScale);
        // The cell already stands at 0.8 of its size during the delay, and then grows to 1.
        Node.ScaleTo(1, 1, kPopTime).With(Ease.OutBack).After(delay);
    }

    /// <summary>Shows background and icon, darkened if the player doesn't own the item.</summary>
    void SetInfoButton(GridItem item)
    {
        info.EnableOwnedForParts(item.IsOwned);
        if (info.RarityBG is { } background)
        {
            background.Sprite = GetRarityLayoutGroup(item.Rarity)?.RairtyBg ?? background.Sprite;
            // A paint colour takes precedence over ownership, so colours aren't darkened here.
            background.Color = item.Paint ?? (item.IsOwned ? Color.White : sNotOwned);
        }
        if (info.Icon is not { } icon || item.Icon == "") return;
        icon.Sprite = IconManager.Instance.GetIconSprite(item.Icon);
        // Mixed halfway with white, so the icon of an item that isn't owned is darkened less than
        // its background.
        icon.Color = item.IsOwned ? Color.White : Color.Mix(sNotOwned, Color.White, 0.5f);
    }

    RarityLayoutGroup? GetRarityLayoutGroup(string rarity) => RarityLayouts.Find(layout => layout.ItemRarity == rarity);
}
