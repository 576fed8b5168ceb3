/*
 * Shows which creator code the player supports and lets them change or clear it. SetInfo derives
 * the text and buttons from the code in the current player's record, so it runs when the stall is
 * enabled and again after a change. Changing the code goes through the CreatorCode screen, while
 * stopping sends an empty code straight to the service.
 */
using QZ_MiniTasks;
using VelMora.UI;

namespace Client;

/// <summary>Shop stall that shows which content creator the player supports.</summary>
public sealed class CreatorCardItem : BaseCellView
{
    [Field] CustomButtonView m_codeBtn = null!;
    [Field] CustomButtonView m_stopBtn = null!;
    [Field] Label m_subInfo = null!;

    /// <summary>
    /// Empty while there is no current player record, which SetInfo treats like supporting nobody.
    /// </summary>
    static string Code => VLSDKManager.CurrentPlayerGame?.CreatorCode ?? "";

    protected override void OnCreated()
    {
        m_codeBtn.Init(text: "", AudioClipHandler.ClickDefault, OnCodeButtonClicked);
        m_stopBtn.Init(text: "", AudioClipHandler.ClickNegative, OnStopButtonClicked);
    }

    protected override void OnEnabled() => SetInfo();

    public void SetInfo()
    {
        bool supports = Code.Length > 0;
        m_subInfo.Text = supports
            ? ScriptLocalization.Format("<color=#34FF22>Currently Supporting:</color>\n<color=#FFD200>{0}</color>", Label.Escape(Code))
            : ScriptLocalization.Get("<color=#EF6C7C>You are currently not supporting any Content Creator</color>");
        m_stopBtn.Node.Active = supports;
        m_codeBtn.SetBtnText(ScriptLocalization.Get(supports ? "CHANGE" : "ENTER CODE"));
    }

    void OnCodeButtonClicked() => CreatorCode.Open(isInShop: true, () =>
    {
        // The stall may be gone by the time the code is accepted.
        if (this.IsAlive()) SetInfo();
    });

    void OnStopButtonClicked()
    {
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        UIManager.Instance.PushLoadingScreen(isScene: false);
        VLSDKManager.Instance.CreatorCodeService.UpdateCreatorCode("", response =>
        {
            UIManager.Instance.PopLoadingScreen();
            if (!response.IsSuccess) ToastMessageHandler.Instance?.ShowToastmessage(response.ResponseStatus.Message);
            // Runs after a failure too, so the stall shows whatever code the record holds by then.
            if (this.IsAlive()) SetInfo();
        });
    }
}
