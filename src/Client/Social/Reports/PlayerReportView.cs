/*
 * Collects reasons and a message about one player and sends them to the server as a single report.
 * Open queues the screen with the player's id and name, and OnPush reads both and resets the form
 * for that player. The toggles keep selectedReasons up to date, and OnReportButtonTap checks it
 * and sends it along with the text. OnReportResponse then either closes the popup or enables the
 * button again.
 */
using System.Globalization;
using Api;
using Client;
using QZ_MiniTasks;

namespace QZ.UI;

/// <summary>Popup to report another player. The reporter ticks reasons, writes a text, or does both.</summary>
public sealed class PlayerReportView : PopUp
{
    const float kShakeStrength = 12, kShakeTime = 0.3f;

    [Field] Label m_playerNameTxt = null!;
    [Field] Button m_reportBtn = null!, m_closeBtn = null!;

    /// <summary>Toggles in the order of <see cref="Reasons"/>.</summary>
    [Field] List<ToggleWithTextView> m_toggles = [];
    [Field] Node mReasons = null!;
    [Field] InputField m_messageInput = null!;
    [Field] Label m_maxCharTxt = null!;

    readonly List<ReportReason> selectedReasons = [];
    string playerId = "", displayName = "";

    static List<Client.PlayerReportReason> Reasons => VLSDKManager.Instance.PlayerReportReasons;

    public static void Open(string playerId, string displayName) =>
        UIManager.Instance.QueuePush(ScreenId.ReportPlayerPopUpId, new() { ["id"] = playerId, ["name"] = displayName });

    public override void OnSetup()
    {
        m_reportBtn.Tapped += OnReportButtonTap;
        m_closeBtn.Tapped += Hide;
        m_messageInput.Changed += SetMaxCharacterText;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        playerId = data.Get<string>("id") ?? "";
        displayName = data.Get<string>("name") ?? "";
        selectedReasons.Clear();
        SetupToggles();
        m_messageInput.SetSilently("");
        // The counter is set directly here and so doesn't depend on the input's Changed event.
        SetMaxCharacterText("");
        m_reportBtn.Interactable = true;
        m_playerNameTxt.Text = Label.Escape(displayName.ToUpperInvariant());
    }

    public override void OnPop() => PopFinished();

    /// <summary>
    /// Spaces at both ends don't count: "  hi " is shown as 2.
    /// </summary>
    void SetMaxCharacterText(string message) =>
        m_maxCharTxt.Text = string.Create(CultureInfo.InvariantCulture, $"{message.Trim().Length}/{m_messageInput.Limit}");

    void SetupToggles()
    {
        // The index ties a toggle to its reason, here and later in OnToggleValueChanged. Reasons
        // needs at least as many entries as there are toggles, or the lookup throws.
        for (int i = 0; i < m_toggles.Count; i++)
            m_toggles[i].Init(new ToggleWithTextView.InitArgs(ScriptLocalization.Get(Reasons[i].reasonDisplayName), i, OnToggleValueChanged));
    }

    void OnToggleValueChanged(int index, bool isOn)
    {
        ReportReason reason = Reasons[index].reportReason;
        QZ_SoundManager.Instance.PlayAudioClip("Toggle_Switch");
        // Removing first keeps a reason from being listed twice if its toggle reports "on"
        // repeatedly.
        selectedReasons.Remove(reason);
        if (isOn) selectedReasons.Add(reason);
    }

    void OnReportButtonTap()
    {
        if (m_messageInput.Text == "" && selectedReasons.Count == 0)
        {
            Tween.StopAll(mReasons, finish: true);
            mReasons.Shake(kShakeStrength, kShakeTime);
            return;
        }
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        // Stays disabled until the response arrives, so that a second tap can't send the same
        // report again.
        m_reportBtn.Interactable = false;
        UIManager.Instance.PushLoadingScreen(isScene: false);
        // A message without a ticked reason is sent as Other, so the list of reasons is never
        // empty.
        List<ReportReason> reasons = selectedReasons.Count > 0 ? selectedReasons : [ReportReason.Other];
        VLSDKManager.Instance.ReportPlayer(playerId, reasons, displayName, m_messageInput.Text, OnReportResponse);
    }

    /// <summary>Called with the server's response. After a failure the popup stays open, so that the player can try again.</summary>
    void OnReportResponse(VLAPIResponse<bool> response)
    {
        UIManager.Instance.PopLoadingScreen();
        if (response.IsSuccess)
        {
            // The popup may have been closed during the wait. The loading screen is removed and
            // the player is told the result in either case.
            if (this.IsAlive()) Hide();
            QZPopUpManager.Instance?.ShowGoodNews(ScriptLocalization.Get("Thank you for reporting this player.We will investigate this issue."));
            return;
        }
        if (this.IsAlive()) m_reportBtn.Interactable = true;
        QZPopUpManager.Instance?.ShowNotice(ErrorMessages.GENERIC_ERROR_MESSAGE);
    }

    void Hide() => UIManager.Instance.CloseScreen(id);
}
