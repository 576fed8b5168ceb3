using QZ_MiniTasks;

namespace Client;

/// <summary>Leads to the screen where a creator's code is typed in.</summary>
public sealed class CreatorCodeBtn : Component
{
    [Field] CustomButtonView m_Btn = null!;

    protected override void OnFirstFrame() => m_Btn.Init("", AudioClipHandler.ClickDefault, OnBtnClicked);

    static void OnBtnClicked() => CreatorCode.Open(isSupport: false);
}
