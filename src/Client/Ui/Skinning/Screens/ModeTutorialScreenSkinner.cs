namespace Client;

/// <summary>Dresses the rules of a mode in the skin's looks.</summary>
public sealed class ModeTutorialScreenSkinner : UISkinner
{
    [Look("ModeTutorialScreenData.MainBg")] Graphic? mainBg;
    [Look("ModeTutorialScreenData.NavigationBtn")] Graphic? leftNavBtn;
    [Look("ModeTutorialScreenData.NavigationBtn")] Graphic? rightNavBtn;
    [Look("ModeTutorialScreenData.HeaderText")] Label? headerTxt;
}
