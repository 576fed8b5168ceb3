namespace Client;

/// <summary>Shows who made the game.</summary>
public sealed class CreditsScreen : PopUp
{
    [Field] Button closeButton = null!;
    [Field] Image creditImage = null!;
    [Field] Node mWords = null!;

    public override void OnSetup() => closeButton.Tapped += OnCloseTap;

    public override void OnPush(Data data)
    {
        PushFinished();
        data.TryGet<string>("CreditImage", out var imageUrl);
        Init(imageUrl ?? "");
    }

    public override void OnPop() => PopFinished();

    /// <summary>Shows the credits as an image from the web. Without an address the built-in image and text stay.</summary>
    public void Init(string creditImageUrl)
    {
        if (creditImageUrl == "") return;
        creditImage.Node.Active = false;
        mWords.Active = false;
        IconManager.Instance.ShowloadingScreen(true);
        IconManager.Instance.DownloadAndSetIconSprite(creditImageUrl, creditImage, _ =>
        {
            IconManager.Instance.ShowloadingScreen(false);
            if (this.IsAlive()) creditImage.Node.Active = true;
        });
    }

    public void OnCloseTap() => UIManager.Instance.CloseScreenById(ScreenId.CreditScreen.name);
}
