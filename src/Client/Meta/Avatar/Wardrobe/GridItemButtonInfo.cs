namespace Client;

/// <summary>The parts of a grid cell that show the state of its item. All of them are optional.</summary>
public sealed class GridItemButtonInfo
{
    const float kStampTime = 0.2f, kRingScale = 1.2f, kRingTime = 0.15f, kStampScale = 1.6f;

    static readonly Dictionary<string, (string Style, string Icon)> sTags = new()
    {
        ["NEW"] = ("badge", "star"),
        ["SALE"] = ("badge-discount", "discount"),
        ["RENT"] = ("badge-free", "rent"),
        ["GET FREE"] = ("badge-free", "ad"),
    };

    /// <summary>Background in the style of the rarity. For a colour, it shows the colour.</summary>
    public Image? RarityBG;
    public Image? Icon;
    public Node? Selected, EquippedTick, itemOwnedBg, Lock, mUsed;
    public Label? mName, Quantity;
    public Panel? ItemTag;
    public Image? mTagIcon;
    public Label? TagText;
    public Node? AlertBadgeImg;
    public Label? AlertBadgeTxt;

    /// <summary>Shows or hides the cross on a colour that another player in the room has.</summary>
    public void EnableCrossForUsed(bool enable) => SetVisible(mUsed, enable);
    public void EnableOwnedForParts(bool enable) => SetVisible(itemOwnedBg, enable);

    /// <param name="isNew">Whether the item has just been selected. Then the frame is animated.</param>
    public void EnableSelectedForParts(bool enable, bool isNew)
    {
        SetVisible(Selected, enable);
        if (enable && isNew) Stamp(Selected, kRingScale, kRingTime);
    }

    /// <param name="isNew">Whether the item has just been equipped. Then the mark is animated.</param>
    public void EnableEquipped(bool enable, bool isNew)
    {
        SetVisible(EquippedTick, enable);
        if (enable && isNew) Stamp(EquippedTick, kStampScale, kStampTime);
    }

    public void ShowItemTag(string tagText)
    {
        if (ItemTag == null || !sTags.TryGetValue(tagText, out var look)) return;
        ItemTag.Node.Active = true;
        ItemTag.Style = look.Style;
        if (mTagIcon != null) mTagIcon.Sprite = Content.Get<Sprite>(look.Icon);
        if (TagText != null) TagText.Text = ScriptLocalization.Get(tagText);
    }

    public void HideItemTag() => SetVisible(ItemTag?.Node, false);

    public void ShowAlertBadge(string tagText)
    {
        SetVisible(AlertBadgeImg, tagText != "");
        if (AlertBadgeTxt != null) AlertBadgeTxt.Text = tagText;
    }

    public void ShowLock(bool isLocked) => SetVisible(Lock, isLocked);

    static void Stamp(Node? mark, float from, float time)
    {
        if (mark == null) return;
        Tween.StopAll(mark);
        mark.Scale = new(from);
        mark.ScaleTo(1, 1, time).With(Ease.OutQuad);
    }

    static void SetVisible(Node? mark, bool on)
    {
        if (mark != null) mark.Active = on;
    }
}
