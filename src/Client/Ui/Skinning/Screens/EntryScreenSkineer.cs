namespace Client;

/// <summary>Dresses the entry screen in the skin's looks.</summary>
public sealed class EntryScreenSkineer : UISkinner
{
    [Look("EntryScreenData.EntryScreenLogo")] Graphic? logo;
    [Look("EntryScreenData.ErrorMsgTxt")] Label? errorTxt;
}
