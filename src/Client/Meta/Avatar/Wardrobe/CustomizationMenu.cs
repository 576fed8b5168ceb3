/*
 * Tracks which tab is selected and which is hovered, and restyles the tabs to match. Tabs add
 * themselves through Register and pass on their pointer events, and a new selection is announced
 * through OnMenuChanged. SetData may come before or after tabs register or one is selected, since
 * both orders end with the stored fonts and colours applied.
 */
using QZ_MiniTasks;

namespace Client;

/// <summary>The tabs of the wardrobe, and the objects that belong to each.</summary>
public sealed class CustomizationMenu : Component
{
    [Field] List<MenuObjects> MenuObjectsList = [];

    Font? MenuItemSelected, MenuItemNormal;
    Color MenuItemSelectedColor = Color.White, MenuItemNormalColor = Color.White;

    public List<CustomizationMenuItem> MenuItems { get; } = [];
    public CustomizationMenuItem? pSelectedMenuItem { get; private set; }
    public CustomizationMenuItem? pHoveredMenuItem { get; private set; }
    public Action<CustomizationTab>? OnMenuChanged { get; set; }

    public void Register(CustomizationMenuItem item)
    {
        MenuItems.Add(item);
        ResetMenuItems();
    }

    public void SetData(Font? selectedFont, Font? normalFont, Color selectedColor, Color normalColor)
    {
        MenuItemSelected = selectedFont;
        MenuItemNormal = normalFont;
        MenuItemSelectedColor = selectedColor;
        MenuItemNormalColor = normalColor;
        ResetMenuItems();
        // ResetMenuItems skips the selected tab, so that one gets its new look here.
        pSelectedMenuItem?.SelectItem(select: true, MenuItemSelected, MenuItemSelectedColor);
    }

    public void OnMenuSelected(CustomizationMenuItem? item)
    {
        if (item == null || item == pSelectedMenuItem) return;
        // The wardrobe itself selects the first tab, without a click.
        if (pSelectedMenuItem != null) QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickDefault);
        // Ends the hover of the tab while it is still the hovered one; a tab that isn't hovered is
        // left alone.
        OnMenuExit(item);
        // Must precede ResetMenuItems, which gives the normal look to all tabs but the selected
        // one, so that the previous tab loses its highlight.
        pSelectedMenuItem = item;
        ResetMenuItems();
        item.SelectItem(select: true, MenuItemSelected, MenuItemSelectedColor);
        OnMenuChanged?.Invoke(item.Tab);
    }

    public void OnMenuEnter(CustomizationMenuItem item)
    {
        if (item == pSelectedMenuItem) return;
        // The previous tab shrinks even if its exit event hasn't arrived yet. When it does,
        // OnMenuExit ignores it, because another tab is hovered by then.
        pHoveredMenuItem?.HoverItem(false);
        pHoveredMenuItem = item;
        item.HoverItem(true);
    }

    public void OnMenuExit(CustomizationMenuItem item)
    {
        if (item != pHoveredMenuItem) return;
        item.HoverItem(false);
        pHoveredMenuItem = null;
    }

    /// <summary>Deselects the tab, so that the next choice counts as a new one even if it is the same tab.</summary>
    public void Reset()
    {
        pHoveredMenuItem?.HoverItem(false);
        pSelectedMenuItem = pHoveredMenuItem = null;
        ResetMenuItems();
    }

    public MenuObjects? GetSelectMenuObject(CustomizationTab tab) => MenuObjectsList.Find(objects => objects.Tab == tab);

    void ResetMenuItems()
    {
        foreach (var item in MenuItems)
            if (item != pSelectedMenuItem) item.SelectItem(select: false, MenuItemNormal, MenuItemNormalColor);
    }
}
