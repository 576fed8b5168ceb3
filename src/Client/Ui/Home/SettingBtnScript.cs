using QZ_MiniTasks;

namespace Client;

/// <summary>A button that opens the settings.</summary>
public sealed class SettingBtnScript : Component
{
    [Field] CustomButtonView m_setting = null!;

    protected override void OnFirstFrame() => m_setting.Init(text: "", OnSettingBtnTapped);

    public void OnSettingBtnTapped() => m_setting.Press(AudioClipHandler.ClickDefault, () => QZPopUpManager.Instance?.ShowSettingUIPopUp());
}
