namespace Client;

/// <summary>An alert whose dangerous button waits until the player has shown that he means it.</summary>
public abstract class GuardedAlert : QZ_DefaultAlertDialog
{
    [Field] bool shouldToggleNegBtn = true;

    public void EnableButtonBasedOnCheckbox(bool isSelected) => EnableButton(shouldToggleNegBtn ? mNegBtn : mPosBtn, isSelected);

    // Which button is the dangerous one is fixed in the template.
    protected override void DressButtons(DefaultAlertInfo info) { }
}
