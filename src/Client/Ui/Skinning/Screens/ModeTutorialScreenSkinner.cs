namespace Client;

/// <summary>Applies the skin to the screen that explains the rules of a mode.</summary>
public sealed class ModeTutorialScreenSkinner : UISkinner
{
    [Look("ModeTutorialScreenData.MainBg")] Graphic? mainBg;
    [Look("ModeTutorialScreenData.NavigationBtn")] Graphic? leftNavBtn;
    [Look("ModeTutorialScreenData.NavigationBtn")] Graphic? rightNavBtn;
    [Look("ModeTutorialScreenData.HeaderText")] Label? headerTxt;
}
