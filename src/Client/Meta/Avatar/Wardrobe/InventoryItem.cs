namespace Client;

/// <summary>One thing on a little stage of its own.</summary>
public sealed class InventoryItem : Component
{
    const float kHover = 1.05f, kHoverTime = 0.12f, kPopFrom = 0.8f, kPopTime = 0.2f;

    static readonly Color sMissing = Color.Parse("#9A90C4")!.Value;

    [Field] Button posBtn = null!;
    [Field] GridItemButtonInfo info = new();
    [Field] List<RarityLayoutGroup> RarityLayouts = [];

    Action<GridItem>? mTapped;
    GridItem? mItem;

    string currentItemId => mItem?.Id ?? "";

    protected override void OnCreated() => posBtn.Tapped += () =>
    {
        if (mItem is { IsUsed: false } item) mTapped?.Invoke(item);
    };

    protected override void OnPointerEnter(Pointer p) => Node.ScaleTo(kHover, kHover, kHoverTime);
    protected override void OnPointerExit(Pointer p) => Node.ScaleTo(1, 1, kHoverTime);

    public void SetItemInfo(GridItem item, bool isSelected, Action<GridItem> tapped)
    {
        var before = currentItemId == item.Id ? mItem : null;
        bool wasSelected = before != null && info.Selected is { Active: true };
        (mItem, mTapped) = (item, tapped);
        Node.Name = item.Id;
        SetInfoButton(item);
        info.EnableEquipped(item.IsEquipped, isNew: before is { IsEquipped: false });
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

    /// <summary>Grows into its place after so many seconds.</summary>
    public void PopIn(float delay)
    {
        Tween.StopAll(Node);
        Node.Scale = new(kPopFrom);
        Node.ScaleTo(1, 1, kPopTime).With(Ease.OutBack).After(delay);
    }

    /// <summary>What the player lacks stands in the dark.</summary>
    void SetInfoButton(GridItem item)
    {
        info.EnableOwnedForParts(item.IsOwned);
        if (info.RarityBG is { } place)
        {
            place.Sprite = GetRarityLayoutGroup(item.Rarity)?.RairtyBg ?? place.Sprite;
            place.Color = item.Paint ?? (item.IsOwned ? Color.White : sMissing);
        }
        if (info.Icon is not { } icon || item.Icon == "") return;
        icon.Sprite = IconManager.Instance.GetIconSprite(item.Icon);
        icon.Color = item.IsOwned ? Color.White : Color.Mix(sMissing, Color.White, 0.5f);
    }

    RarityLayoutGroup? GetRarityLayoutGroup(string rarity) => RarityLayouts.Find(layout => layout.ItemRarity == rarity);
}
