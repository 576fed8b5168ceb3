namespace Client;

/// <summary>Explains why iOS is about to ask whether the game may track the player. Nothing opens it on computers.</summary>
public sealed class IOSATTPopup : PopUp
{
    /// <summary>Key under which this device remembers that the popup was shown. The data for the popup can set the key for the next time.</summary>
    static string IOS_ATT_SHOWN = "ios_att_shwn";

    [Field] Label? m_titleTxt;
    [Field] Label? m_DescTxt;

    public override void OnPush(Data data)
    {
        PushFinished();
        LocalStorage.Instance.SetBool(IOS_ATT_SHOWN, true);
        LocalStorage.Instance.Save();
        // Comes after saving, since the new key is only for the next time.
        if (data.TryGet<string>("key", out var nextKey) && nextKey is not null) IOS_ATT_SHOWN = nextKey;
        Show(m_titleTxt, data, "hdr");
        Show(m_DescTxt, data, "desc");
    }

    public override void OnPop() => PopFinished();

    public void OnApproveButtonTapped() => UIManager.Instance.CloseScreen(ScreenId.IOSATTPopupId);

    static void Show(Label? label, Data data, string key)
    {
        if (label != null && data.TryGet<string>(key, out var text)) label.Text = text ?? "";
    }
}
