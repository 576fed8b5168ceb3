/*
 * Shows a message, one button and optionally a player's figure, all taken from an AlertViewArgs.
 * Open queues the screen with the args under the key "args", and OnPush hands them through
 * OnRefresh to Show. Show keeps them in a field, because the tap handlers read their actions from
 * there later.
 */
using Protocol.Rooms.Classic;
using QZ_MiniTasks;

namespace Client;

/// <summary>An alert with the figure of a player.</summary>
public sealed class GenericCharacterAlertView : PopUp
{
    [Field] Label m_alertTxt = null!;
    [Field] Button m_posBtn = null!;
    [Field] Button m_closeBtn = null!;
    [Field] Skeleton skeletonGraphic = null!;

    AlertViewArgs alertViewArgs;

    public static void Open(AlertViewArgs args) => UIManager.Instance.QueuePush(ScreenId.GenericAlertWithSpineId, new() { ["args"] = args });

    public override void OnSetup()
    {
        m_posBtn.Tapped += OnPosBtnClick;
        m_closeBtn.Tapped += OnCloseBtnClick;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        OnRefresh(data);
    }

    public override void OnRefresh(Data data) => Show(data.Get<AlertViewArgs>("args"));

    public override void OnPop() => PopFinished();

    public void Show(AlertViewArgs args)
    {
        alertViewArgs = args;
        SetAlertMessage(args.message);
        SetAlertButtonText(args.posBtnTxt);
        InitializeCharacter(args.avatar, args.animState, args.shouldLoopAnim);
    }

    public void SetAlertMessage(string? message) => m_alertTxt.Text = message ?? "";
    /// <summary>
    /// Only null falls back to the OK text; an empty string leaves the button blank.
    /// </summary>
    public void SetAlertButtonText(string? btnText) => m_posBtn.Text = (btnText ?? QZ_UI_Screen_Strings.OK).ToUpperInvariant();

    void InitializeCharacter(Avatar? avatar, string? animState, bool shouldLoop)
    {
        skeletonGraphic.Node.Active = avatar != null;
        // Without an animation name, the skeleton's start clip plays. The task isn't awaited, so
        // Show returns at once.
        if (avatar != null) AvatarManager.Instance.ShowPlayer(avatar, skeletonGraphic, animState ?? skeletonGraphic.StartClip, shouldLoop).Forget();
    }

    public void Hide() => UIManager.Instance.CloseScreen(ScreenId.GenericAlertWithSpineId);

    /// <summary>
    /// The action runs before the alert closes. If allowCloseOnButtonTap is false, the default of a
    /// new struct, the alert stays open.
    /// </summary>
    public void OnPosBtnClick() => QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(m_posBtn.Node, AudioClipHandler.ClickPositive, () =>
    {
        alertViewArgs.onPosBtnClicked?.Invoke();
        if (alertViewArgs.allowCloseOnButtonTap) Hide();
    });

    public void OnCloseBtnClick()
    {
        alertViewArgs.onCloseBtnClicked?.Invoke();
        Hide();
    }
}
