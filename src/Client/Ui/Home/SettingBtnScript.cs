/*
 * Ties one button to the settings pop-up: the first frame connects the tap, which goes to the
 * pop-up manager.
 */
using QZ_MiniTasks;

namespace Client;

/// <summary>A button that opens the settings.</summary>
public sealed class SettingBtnScript : Component
{
    [Field] CustomButtonView m_setting = null!;

    protected override void OnFirstFrame() => m_setting.Init(text: "", AudioClipHandler.ClickDefault, OnSettingBtnTapped);

    public void OnSettingBtnTapped() => QZPopUpManager.Instance?.ShowSettingUIPopUp();
}
