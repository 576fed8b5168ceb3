namespace Client;

/// <summary>A hut in which a figure shows an outfit. It is closed while it is empty.</summary>
public sealed class MirrorCharacterDisplay : Component
{
    const string kIdle = "idle_store";

    [Field] Node m_parent = null!;
    [Field] Node? mShut;
    [Field] Skeleton m_characterGraphic = null!;
    [Field] Label m_outFitName = null!;
    [Field] Panel mNamePlate = null!;

    /// <summary>Shows up to three items in the three huts. A single item goes into the middle one, two go into the outer ones.</summary>
    public static void PopulateCharacters(List<MirrorCharacterDisplay> huts, List<StoreItem> items, ColorInfo? color)
    {
        foreach (var hut in huts) hut.Hide();
        for (int i = 0; i < items.Count; i++)
        {
            if (CustomizationUtil.GetPartInfoForItemWithId(items[i].Id) is not { } part) continue;
            int hutIndex = items.Count switch { 1 => 1, 2 => 2 * i, _ => i };
            huts[hutIndex].SetCharacterAvatar(color, part);
        }
    }

    public void SetCharacterAvatar(ColorInfo? color, PartInfo part)
    {
        SetOpen(true);
        CustomizationUtil.UpdateDummyAvatar(m_characterGraphic, part, kIdle, loop: true);
        AvatarManager.Instance.SetSpineSkeletonColor(color, m_characterGraphic);
        SetOutFitName(ScriptLocalization.Get(part.ActualDisplayName));
        mNamePlate.ShowRarity(part.Rarity);
    }

    public void SetOutFitName(string name) => m_outFitName.Text = name;
    public void Hide() => SetOpen(false);

    void SetOpen(bool isOpen)
    {
        m_parent.Active = isOpen;
        if (mShut != null) mShut.Active = !isOpen;
    }

    public void SetCharacterAnimation(string animationName) => m_characterGraphic.Play(track: 0, animationName, loop: false);
}
