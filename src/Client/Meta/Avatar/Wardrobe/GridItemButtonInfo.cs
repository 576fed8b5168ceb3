using QZ_MiniTasks;

namespace Client;

/// <summary>One thing on a little stage of its own, with the marks that tell how the player stands to it.</summary>
public sealed class GridItemButtonInfo : Component
{
    const string kNiche = "wardrobe_niche_";
    const float kHover = 1.05f, kHoverTime = 0.12f, kPopFrom = 0.8f, kPopTime = 0.2f, kRing = 1.2f, kRingTime = 0.15f, kStamp = 1.6f;

    static readonly Color sMissing = Color.Parse("#9A90C4")!.Value;
    static readonly Dictionary<string, (string Style, string Icon)> sTags = new()
    {
        ["NEW"] = ("badge", "star"),
        ["SALE"] = ("badge-discount", "discount"),
        ["RENT"] = ("badge-free", "rent"),
        ["GET FREE"] = ("badge-free", "ad"),
    };

    [Field] Button mButton = null!;

    /// <summary>The niche in the colour of the rarity, or the paint in a pot.</summary>
    [Field] Image? RarityBG;
    [Field] Image? Icon;
    [Field] Node? Selected;
    [Field] Node? EquippedTick;
    [Field] Node? itemOwnedBg;
    [Field] Node? Lock;
    [Field] Node? mUsed;
    [Field] Label? mName;
    [Field] Label? Quantity;
    [Field] Panel? ItemTag;
    [Field] Image? mTagIcon;
    [Field] Label? TagText;
    [Field] Node? AlertBadge;
    [Field] Label? AlertBadgeTxt;

    Action<GridItem>? mTapped;

    public GridItem? Item { get; private set; }

    protected override void OnCreated() => mButton.Tapped += () =>
    {
        if (Item is { IsUsed: false } item) mTapped?.Invoke(item);
    };

    protected override void OnPointerEnter(Pointer p) => Node.ScaleTo(kHover, kHover, kHoverTime);
    protected override void OnPointerExit(Pointer p) => Node.ScaleTo(1, 1, kHoverTime);

    public void Show(GridItem item, bool isSelected, Action<GridItem> tapped)
    {
        bool isSame = Item?.Id == item.Id, wasSelected = isSame && Selected is { Active: true }, wasEquipped = isSame && Item!.IsEquipped;
        (Item, mTapped) = (item, tapped);
        Node.Name = item.Id;
        if (item.Paint is { } paint)
        {
            if (RarityBG != null) RarityBG.Color = paint;
        }
        else if (RarityBG is { } niche && item.Rarity != "")
        {
            niche.Sprite = Content.Get<Sprite>(kNiche + item.Rarity) ?? niche.Sprite;
            niche.Color = item.IsOwned ? Color.White : sMissing;
        }
        if (Icon != null && item.Icon != "")
        {
            Icon.Sprite = IconManager.Instance.GetIconSprite(item.Icon);
            Icon.Color = item.IsOwned ? Color.White : Color.Mix(sMissing, Color.White, 0.5f);
        }
        Turn(itemOwnedBg, item.IsOwned);
        Turn(Lock, item.IsLocked);
        Turn(mUsed, item.IsUsed);
        Turn(EquippedTick, item.IsEquipped);
        if (isSame && item.IsEquipped && !wasEquipped) Stamp(EquippedTick, kStamp, kPopTime);
        SetSelected(isSelected, !wasSelected);
        if (mName != null) mName.Text = item.Name;
        if (Quantity != null) Quantity.Text = item.Quantity > 1 ? $"x{item.Quantity}" : "";
        ShowItemTag(item.Tag);
        ShowAlertBadge(item.Badge);
    }

    public void SetSelected(bool isSelected, bool isNew = true)
    {
        Turn(Selected, isSelected);
        if (isSelected && isNew) Stamp(Selected, kRing, kRingTime);
    }

    /// <summary>Grows into its place after so many seconds.</summary>
    public void PopIn(float delay)
    {
        Tween.StopAll(Node);
        Node.Scale = new(kPopFrom);
        Node.ScaleTo(1, 1, kPopTime).With(Ease.OutBack).After(delay);
    }

    void ShowItemTag(string term)
    {
        if (ItemTag == null) return;
        ItemTag.Node.Active = term != "";
        if (!sTags.TryGetValue(term, out var look)) return;
        ItemTag.Style = look.Style;
        if (mTagIcon != null) mTagIcon.Sprite = Content.Get<Sprite>(look.Icon);
        if (TagText != null) TagText.Text = ScriptLocalization.Get(term);
    }

    void ShowAlertBadge(string text)
    {
        Turn(AlertBadge, text != "");
        if (AlertBadgeTxt != null) AlertBadgeTxt.Text = text;
    }

    static void Stamp(Node? mark, float from, float time)
    {
        if (mark == null) return;
        Tween.StopAll(mark);
        mark.Scale = new(from);
        mark.ScaleTo(1, 1, time).With(Ease.OutQuad);
    }

    static void Turn(Node? mark, bool on)
    {
        if (mark != null) mark.Active = on;
    }
}
