namespace Client;

/// <summary>Shows up to three things to wear, and where to get them.</summary>
public sealed class QZAvatarPromotionPopup : PopUp
{
    [Field] Label m_headerTxt = null!;
    [Field] Button m_posBtn = null!;
    [Field] Button m_negBtn = null!;
    [Field] Button m_closeBtn = null!;

    /// <summary>Left, middle, right.</summary>
    [Field] List<MirrorCharacterDisplay> m_characters = [];

    GamePopupArgs mArgs;

    public override void OnSetup()
    {
        m_posBtn.Tapped += () => Choose(mArgs.onPosBtnClicked);
        m_negBtn.Tapped += () => Choose(mArgs.onNegBtnClicked);
        m_closeBtn.Tapped += () =>
        {
            Hide();
            mArgs.onCloseBtnClicked?.Invoke();
        };
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        mArgs = data.TryGet("args", out GamePopupArgs args) ? args : default;
        Show(m_posBtn, mArgs.onPosBtnClicked, mArgs.posBtnText);
        Show(m_negBtn, mArgs.onNegBtnClicked, mArgs.negBtnText);
        if (!string.IsNullOrEmpty(mArgs.headerMsg)) m_headerTxt.Text = mArgs.headerMsg;
        var items = data.TryGet("skns", out List<StoreItem>? offered) ? offered : GameManager.GetInstance().GetPaidSkinsToBuy();
        MirrorCharacterDisplay.Show(m_characters, [.. (items ?? []).Take(m_characters.Count)]);
    }

    public override void OnPop()
    {
        mArgs.onDismiss?.Invoke();
        PopFinished();
    }

    void Choose(Action? action)
    {
        if (mArgs.allowCloseOnTap) Hide();
        action?.Invoke();
    }

    void Hide() => UIManager.Instance.CloseScreen(ScreenId.AvatarChangePopUpId);

    static void Show(Button button, Action? action, string? text)
    {
        button.Node.Active = action != null;
        if (!string.IsNullOrEmpty(text)) button.Text = text;
    }
}
