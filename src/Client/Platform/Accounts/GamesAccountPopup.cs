namespace Client;

/// <summary>Creates a key that opens the player's account on other computers, or lets the player enter an existing key.</summary>
public sealed class GamesAccountPopup : PopUp
{
    const string kCallbackKey = "chosen";

    [Field] Node mChoice = null!, mMade = null!;
    [Field] Button mMake = null!, mEnter = null!, mCopy = null!, mDone = null!, mClose = null!;
    [Field] InputField mTyped = null!;
    [Field] Label mKeyText = null!, mError = null!;

    AccountKey? mKey;
    Action<AccountKey, bool>? mChosen;

    /// <summary>Opens the popup and waits until it closes. The key is null if the player has chosen none.</summary>
    public static async Task<(AccountKey? Key, bool IsTyped)> Open()
    {
        (AccountKey?, bool) chosen = default;
        Action<AccountKey, bool> choose = (key, isTyped) => chosen = (key, isTyped);
        await UIManager.Instance.Show(ScreenId.GamesAccountPopupId, new() { [kCallbackKey] = choose });
        return chosen;
    }

    public override void OnSetup()
    {
        mMake.Tapped += Make;
        mEnter.Tapped += Enter;
        mCopy.Tapped += () => VLShareUtility.CopyText(mKeyText.Text);
        mDone.Tapped += () => Choose(mKey!, isTyped: false);
        mClose.Tapped += Leave;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        data.TryGet(kCallbackKey, out mChosen);
        mError.Text = "";
    }

    public override void OnPop() => PopFinished();

    /// <summary>Creates a key and shows it. It is used only after the player has confirmed that they have kept it.</summary>
    void Make()
    {
        mKey = AccountKey.Make();
        mKeyText.Text = mKey.ToString();
        mChoice.Active = false;
        mMade.Active = true;
    }

    void Enter()
    {
        if (AccountKey.Read(mTyped.Text) is { } key)
        {
            Choose(key, isTyped: true);
            return;
        }
        mError.Text = ScriptLocalization.Get("KEY_UNREADABLE");
        mTyped.Focus();
    }

    void Choose(AccountKey key, bool isTyped)
    {
        mChosen?.Invoke(key, isTyped);
        Leave();
    }

    void Leave() => UIManager.Instance.CloseScreen(id);
}
