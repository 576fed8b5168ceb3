using QZ_MiniTasks;

namespace Client;

/// <summary>Button of the home screen that opens the <see cref="CreatorCode"/> screen.</summary>
public sealed class CreatorCodeBtn : Component
{
    [Field] CustomButtonView m_Btn = null!;

    protected override void OnFirstFrame() => m_Btn.Init(text: "", AudioClipHandler.ClickDefault, OnBtnClicked);

    static void OnBtnClicked() => CreatorCode.Open(isInShop: false);
}
