/*
 * Each showing runs Reset and then AddListeners through the base class, so the alert opens
 * unticked with its guarded button disabled. After that, each change of the toggle sets the
 * button's state.
 */
namespace Client;

/// <summary>An alert with a button that is enabled only while a box is ticked.</summary>
public sealed class AlertDialogWithCheckbox : GuardedAlert
{
    [Field] Toggle m_checkboxToggle = null!;
    [Field] Label? m_subDescTxt;
    [Field] Label? m_titleTxt;

    protected override void Reset()
    {
        base.Reset();
        // AddListeners adds the handler again at each showing. Without this, a second alert would
        // play the sound twice per tap.
        m_checkboxToggle.Changed = null;
        m_checkboxToggle.SetSilently(false);
        EnableButtonBasedOnCheckbox(isSelected: false);
    }

    protected override void AddListeners()
    {
        base.AddListeners();
        m_checkboxToggle.Changed += OnToggleValueChanged;
    }

    public override void ShowDefaultAlertDialog(DefaultAlertInfo info)
    {
        base.ShowDefaultAlertDialog(info);
        SetSubDescText(info.subDescTxt);
        SetTitleText(info.title);
    }

    public void SetSubDescText(string text)
    {
        if (m_subDescTxt != null) m_subDescTxt.Text = text;
    }

    public void SetTitleText(string text)
    {
        if (m_titleTxt == null) return;
        // An empty title, the default, hides the label's node. A later alert with a title shows it
        // again.
        m_titleTxt.Node.Active = text != "";
        m_titleTxt.Text = text;
    }

    public void OnToggleValueChanged(bool isSelected)
    {
        QZ_MiniTasks.QZ_SoundManager.Instance.PlayAudioClip("Toggle_Switch");
        EnableButtonBasedOnCheckbox(isSelected);
    }
}
