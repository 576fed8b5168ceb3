namespace Client;

/// <summary>Dresses a popup in the skin's looks.</summary>
public sealed class PopUpSkinner : UISkinner
{
    [Look("popUpBg")] Graphic? popUpBg;
    [Look("popUpFadedBg")] Graphic? popUpFadedBg;
    [Look("popUpHeaderTxt")] Label? popUpHeaderTxt;
    [Look("popUpFooterTxt")] Label? popUpFooterTxt;
}
