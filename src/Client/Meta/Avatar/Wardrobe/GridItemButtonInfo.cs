namespace Client;

/// <summary>The marks on a cell that tell how the player stands to the thing in it. A cell has only those that it needs.</summary>
public sealed class GridItemButtonInfo
{
    const float kPopTime = 0.2f, kRing = 1.2f, kRingTime = 0.15f, kStamp = 1.6f;

    static readonly Dictionary<string, (string Style, string Icon)> sTags = new()
    {
        ["NEW"] = ("badge", "star"),
        ["SALE"] = ("badge-discount", "discount"),
        ["RENT"] = ("badge-free", "rent"),
        ["GET FREE"] = ("badge-free", "ad"),
    };

    /// <summary>The niche in the colour of the rarity, or the paint in a pot.</summary>
    public Image? RarityBG;
    public Image? Icon;
    public Node? Selected, EquippedTick, itemOwnedBg, Lock, mUsed;
    public Label? mName, Quantity;
    public Panel? ItemTag;
    public Image? mTagIcon;
    public Label? TagText;
    public Node? AlertBadgeImg;
    public Label? AlertBadgeTxt;

    /// <summary>Somebody else wears it.</summary>
    public void EnableCrossForUsed(bool enable) => Turn(mUsed, enable);
    public void EnableOwnedForParts(bool enable) => Turn(itemOwnedBg, enable);

    /// <param name="isNew">The frame closes round it.</param>
    public void EnableSelectedForParts(bool enable, bool isNew)
    {
        Turn(Selected, enable);
        if (enable && isNew) Stamp(Selected, kRing, kRingTime);
    }

    /// <param name="isNew">The player has just put it on.</param>
    public void EnableEquipped(bool enable, bool isNew)
    {
        Turn(EquippedTick, enable);
        if (enable && isNew) Stamp(EquippedTick, kStamp, kPopTime);
    }

    public void ShowItemTag(string tagText)
    {
        if (ItemTag == null || !sTags.TryGetValue(tagText, out var look)) return;
        ItemTag.Node.Active = true;
        ItemTag.Style = look.Style;
        if (mTagIcon != null) mTagIcon.Sprite = Content.Get<Sprite>(look.Icon);
        if (TagText != null) TagText.Text = ScriptLocalization.Get(tagText);
    }

    public void HideItemTag() => Turn(ItemTag?.Node, false);

    public void ShowAlertBadge(string tagText)
    {
        Turn(AlertBadgeImg, tagText != "");
        if (AlertBadgeTxt != null) AlertBadgeTxt.Text = tagText;
    }

    public void ShowLock(bool isLocked) => Turn(Lock, isLocked);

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
