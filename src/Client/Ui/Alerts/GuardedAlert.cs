namespace Client;

/// <summary>Base class for alerts with a dangerous button, which the player enables by ticking a box or typing a word.</summary>
public abstract class GuardedAlert : QZ_DefaultAlertDialog
{
    [Field] bool shouldToggleNegBtn = true;

    public void EnableButtonBasedOnCheckbox(bool isSelected)
    {
        var dangerousButton = shouldToggleNegBtn ? mNegBtn : mPosBtn;
        EnableButton(dangerousButton, isSelected);
    }

    // The template decides which of the buttons is highlighted.
    protected override void DressButtons(DefaultAlertInfo info) { }
}
