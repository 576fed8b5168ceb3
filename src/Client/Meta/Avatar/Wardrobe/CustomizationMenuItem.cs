/*
 * Passes its creation and its pointer events to the CustomizationMenu in MenuRef, and does nothing
 * on them without one. The menu decides what is selected or hovered, and calls SelectItem and
 * HoverItem back to change the look.
 */
namespace Client;

/// <summary>One tab of the wardrobe.</summary>
public sealed class CustomizationMenuItem : Component
{
    const float kHoverScale = 1.05f, kHoverTime = 0.12f;

    [Field] CustomizationMenu? MenuRef;
    [Field] public CustomizationTab Tab;
    [Field] Label NameTxt = null!;
    [Field] Panel UnderLine = null!;

    protected override void OnCreated() => MenuRef?.Register(this);
    protected override void OnPointerClick(Pointer p) => MenuRef?.OnMenuSelected(this);
    protected override void OnPointerEnter(Pointer p) => MenuRef?.OnMenuEnter(this);
    protected override void OnPointerExit(Pointer p) => MenuRef?.OnMenuExit(this);

    /// <summary>Shows the tab, or hides it if it is for emotes and there are none.</summary>
    public void EnableDisableTab() =>
        Node.Active = Tab != CustomizationTab.Emotes || GameManager.GetInstance().PlayerEmoteManager?.GetEmotes().Count > 0;

    public void SelectItem(bool select, Font? font, Color textColor)
    {
        UnderLine.Style = select ? "secondary" : "menu";
        NameTxt.Color = textColor;
        // Without a font the label keeps its current one, while underline and colour still change.
        if (font != null) NameTxt.Font = font;
    }

    public void HoverItem(bool isHovered)
    {
        float scale = isHovered ? kHoverScale : 1;
        Node.ScaleTo(scale, scale, kHoverTime);
    }
}
