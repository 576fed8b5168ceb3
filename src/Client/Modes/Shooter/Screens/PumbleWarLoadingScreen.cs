namespace Client;

/// <summary>
/// Covers the scene of a shooter match while it is set up. It shares its id with the general loading screen, so it doesn't open while that one
/// is still open.
/// </summary>
public sealed class PumbleWarLoadingScreen : PopUp
{
    [Field] Label mLoadingText = null!;
    [Field] Image mPicture = null!;

    public override void OnPush(Data data)
    {
        PushFinished();
        var game = GameManager.GetInstance();
        if (SceneLoadingScreen.ImageOf(game.IsPWTutorial ? game.OfflineMap : game.Map) is { } picture) mPicture.Sprite = picture;
        mLoadingText.Text = QZ_UI_Screen_Strings.LOADING + "...";
    }

    public override void OnPop() => PopFinished();
}
