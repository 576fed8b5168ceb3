namespace Client;

/// <summary>An alert with a button that is enabled only while the text field contains the right word.</summary>
public sealed class AlertWithTextConfirm : GuardedAlert
{
    [Field] InputField m_txtInput = null!;
    string expectedText = "";

    protected override void Reset()
    {
        base.Reset();
        m_txtInput.Changed = null;
        m_txtInput.Ended = null;
        m_txtInput.SetSilently("");
        EnableButtonBasedOnCheckbox(isSelected: false);
        expectedText = "";
    }

    protected override void AddListeners()
    {
        base.AddListeners();
        m_txtInput.Changed += OnEditDone;
        m_txtInput.Ended += OnEditDone;
    }

    public override void ShowDefaultAlertDialog(DefaultAlertInfo info)
    {
        base.ShowDefaultAlertDialog(info);
        expectedText = info.confirmTxt;
    }

    /// <summary>Enables the button if the text is right. This alert has no checkbox, despite the name of the inherited method.</summary>
    public void OnEditDone(string text) => EnableButtonBasedOnCheckbox(text == expectedText);
}
