namespace Client;

/// <summary>Applies the skin of the user interface to the backgrounds, header and footer of a popup.</summary>
public sealed class PopUpSkinner : UISkinner
{
    [Look("popUpBg")] Graphic? popUpBg;
    [Look("popUpFadedBg")] Graphic? popUpFadedBg;
    [Look("popUpHeaderTxt")] Label? popUpHeaderTxt;
    [Look("popUpFooterTxt")] Label? popUpFooterTxt;
}
