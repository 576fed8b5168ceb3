using QZ_MiniTasks;

namespace Client;

/// <summary>A message that a player's figure brings.</summary>
public sealed class GenericCharacterAlertView : PopUp
{
    [Field] Label m_alertTxt = null!;
    [Field] Button m_posBtn = null!;
    [Field] Button m_closeBtn = null!;
    [Field] Skeleton skeletonGraphic = null!;

    AlertViewArgs alertViewArgs;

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
        m_alertTxt.Text = args.message ?? "";
        m_posBtn.Text = (args.posBtnTxt ?? QZ_UI_Screen_Strings.OK).ToUpperInvariant();
        skeletonGraphic.Node.Active = args.avatar != null;
        if (args.avatar == null) return;
        AvatarManager.Instance.ShowPlayer(args.avatar, skeletonGraphic, args.animState ?? skeletonGraphic.StartClip, args.shouldLoopAnim).Forget();
    }

    public void Hide() => UIManager.Instance.CloseScreen(ScreenId.GenericAlertWithSpineId);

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
