namespace Client;

/// <summary>Covers a fight's scene while it is set up, unless the loading screen that led there still does.</summary>
public sealed class PumbleWarLoadingScreen : PopUp
{
    [Field] Label mLoadingText = null!;
    [Field] Image mPicture = null!;

    public override void OnPush(Data data)
    {
        PushFinished();
        var game = GameManager.GetInstance();
        if (SceneLoadingScreen.PictureOf(game.IsPWTutorial ? game.OfflineMap : game.Map) is { } picture) mPicture.Sprite = picture;
        mLoadingText.Text = QZ_UI_Screen_Strings.LOADING + "...";
    }

    public override void OnPop() => PopFinished();
}
