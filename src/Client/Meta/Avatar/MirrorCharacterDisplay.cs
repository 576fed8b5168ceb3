namespace Client;

/// <summary>A changing hut: somebody in a thing to rent stands in it, or it is shut.</summary>
public sealed class MirrorCharacterDisplay : Component
{
    const string kIdle = "idle_store";

    [Field] Node mOpen = null!;
    [Field] Node? mShut;
    [Field] Skeleton m_characterGraphic = null!;
    [Field] Label m_outFitName = null!;
    [Field] Panel mNamePlate = null!;

    public void Show(StoreItem? item)
    {
        mOpen.Active = item != null;
        if (mShut != null) mShut.Active = item == null;
        if (item == null || CustomizationUtil.GetPartInfoForItemWithId(item.Id) is not { } part) return;
        CustomizationUtil.UpdateDummyAvatar(m_characterGraphic, part, kIdle, true);
        AvatarManager.Instance.SetSpineSkeletonColor(GameManager.GetInstance().GetMyProfile().Avatar, m_characterGraphic);
        m_outFitName.Text = ScriptLocalization.Get(part.ActualDisplayName);
        mNamePlate.Style = "chance-" + part.Rarity;
    }

    /// <summary>One thing stands in the middle, two at the sides.</summary>
    public static void Show(List<MirrorCharacterDisplay> places, List<StoreItem> items)
    {
        foreach (var place in places) place.Show(null);
        for (int i = 0; i < items.Count; i++) places[items.Count switch { 1 => 1, 2 => 2 * i, _ => i }].Show(items[i]);
    }

    public void SetCharacterAnimation(string animationName) => m_characterGraphic.Play(0, animationName, false);
}
