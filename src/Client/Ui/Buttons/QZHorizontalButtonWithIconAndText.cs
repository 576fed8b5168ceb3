/*
 * Shows a header, a choice and an icon on a button, and runs the caller's action through a short
 * press animation. The tap handler is attached once, on creation, and reads the stored action at
 * each tap, so filling the button again replaces the action without adding a second handler.
 */
using QZ_MiniTasks;

namespace Client;

/// <summary>A wide button that shows a choice, with an arrow if the player can change it.</summary>
public sealed class QZHorizontalButtonWithIconAndText : Component
{
    [Field] Button m_button = null!;
    [Field] Label m_headerText = null!, m_buttonText = null!;
    [Field] Image m_buttonIcon = null!;
    [Field] Node m_arrowIndicator = null!, m_notificationIndicator = null!;

    Action? onButtonClicked;

    protected override void OnCreated() =>
        m_button.Tapped += () => QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(Node, AudioClipHandler.ClickDefault, onButtonClicked);

    /// <summary>Fills the button. Both texts may be terms.</summary>
    public void InitialiseButton(string headerText, string buttonText, Sprite buttonIcon,
        bool isButtonActionValid, Action onButtonClicked, bool isshownByDefault)
    {
        UpdateTextOnLocalise(headerText, buttonText);
        m_buttonIcon.Sprite = buttonIcon;
        this.onButtonClicked = onButtonClicked;
        m_arrowIndicator.Active = isButtonActionValid;
        Node.Active = isshownByDefault;
    }

    /// <summary>
    /// Replaces both texts and leaves icon, action, arrow and visibility as they are, so the texts
    /// can change without another call of InitialiseButton.
    /// </summary>
    public void UpdateTextOnLocalise(string hdr, string buttonText)
    {
        m_headerText.Text = ScriptLocalization.Get(hdr);
        UpdateButtonText(buttonText);
    }

    public void UpdateButtonText(string buttonText) => m_buttonText.Text = ScriptLocalization.Get(buttonText);
    public void SetNotificationIndicator(int notifCount) => m_notificationIndicator.Active = notifCount != 0;
}
