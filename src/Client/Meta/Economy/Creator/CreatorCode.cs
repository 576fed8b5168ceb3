/*
 * Takes a code from the input field, sends it to the creator code service and reports the outcome
 * in a toast. Open hands the layout flag and an optional callback to the screen through its data,
 * and OnPush reads them back. The join button and submitting the field both lead to OnJoinTap,
 * which starts the request. OnCallback then closes the screen and runs the callback, or leaves the
 * screen open for another try.
 */
using QZ_MiniTasks;

namespace Client;

/// <summary>Screen to enter the code of a content creator whom the player wants to support.</summary>
public sealed class CreatorCode : PopUp
{
    [Field] Node m_supportCreatorObj = null!;
    [Field] Node m_joinCreatorObj = null!;
    [Field] InputField mCodeIp = null!;
    [Field] Image m_bg = null!;
    [Field] CustomButtonView m_back = null!;
    [Field] CustomButtonView m_join = null!;
    [Field] CustomButtonView m_learnMore = null!;

    bool isSupprotScreen;
    Action? callback;

    static string LearnUrl => GameSettingsManager.ConfigDetails.CreatorLearnUrl;

    /// <param name="isInShop">True in the shop, false on the home screen. The text above the code depends on it.</param>
    public static void Open(bool isInShop, Action? callback = null) =>
        UIManager.Instance.QueuePush(ScreenId.CreatorCodeScreenId, new() { ["isSupport"] = isInShop, ["callback"] = callback });

    public override void OnSetup()
    {
        m_back.Init(text: "", AudioClipHandler.ClickBack, Close);
        m_join.Init(text: "", AudioClipHandler.ClickDefault, OnJoinTap);
        m_learnMore.Init(text: "", AudioClipHandler.ClickDefault, OnLearnMoreTap);
        mCodeIp.Submitted += _ => OnJoinTap();
    }

    public override void OnPush(Data data)
    {
        // The keys must match the ones that Open writes.
        data.TryGet("isSupport", out isSupprotScreen);
        data.TryGet("callback", out callback);
        m_supportCreatorObj.Active = isSupprotScreen;
        m_joinCreatorObj.Active = !isSupprotScreen;
        // Without a configured address there is no page to open, so the button is hidden.
        m_learnMore.Node.Active = LearnUrl.Length > 0;
        if (!isSupprotScreen) IconManager.Instance.DownloadAndSetIconSprite(GameSettingsManager.ConfigDetails.CreatorBgUrl, m_bg);
        PushFinished();
        mCodeIp.Focus();
    }

    public override void OnPop() => PopFinished();

    void OnJoinTap()
    {
        string code = mCodeIp.Text.Trim();
        // A code of spaces alone ends here too. An empty code must not be sent, because the same
        // call with an empty code is how the shop stall stops the support.
        if (code.Length == 0)
        {
            ToastMessageHandler.Instance?.ShowToastmessage(ScriptLocalization.Get("Invalid creator code! Please check!"));
            mCodeIp.Focus();
            return;
        }
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        UIManager.Instance.PushLoadingScreen(isScene: false);
        VLSDKManager.Instance.CreatorCodeService.UpdateCreatorCode(code, response => OnCallback(code, response));
    }

    void OnCallback(string code, VLAPIResponse<VLPlayerGame> response)
    {
        UIManager.Instance.PopLoadingScreen();
        // Success of the call isn't enough: the returned record must also hold the entered code,
        // ignoring case. Entering "abc" is accepted if the record says "ABC", but if it says "XYZ"
        // the player is told that the code is invalid.
        bool isAccepted = response is { IsSuccess: true, Response: { } record } && record.CreatorCode.Equals(code, StringComparison.OrdinalIgnoreCase);
        string message;
        if (isAccepted) message = ScriptLocalization.Format("You are now supporting {0}", Label.Escape(code));
        else if (response.IsSuccess) message = ScriptLocalization.Get("Invalid creator code! Please check!");
        else message = response.ResponseStatus.Message;
        ToastMessageHandler.Instance?.ShowToastmessage(message);
        // If the screen is gone when the reply arrives, the toast still appears but the callback
        // doesn't run.
        if (!this.IsAlive()) return;
        if (!isAccepted)
        {
            mCodeIp.Focus();
            return;
        }
        Close();
        callback?.Invoke();
    }

    void Close() => UIManager.Instance.CloseScreen(id);

    /// <summary>Opens the page about creator codes in the player's browser.</summary>
    static void OnLearnMoreTap() => TarselNativeAlertUtils.ShowWebView(LearnUrl);
}
