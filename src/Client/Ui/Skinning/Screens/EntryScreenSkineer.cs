namespace Client;

/// <summary>Applies the skin to the entry screen.</summary>
public sealed class EntryScreenSkineer : UISkinner
{
    [Look("EntryScreenData.EntryScreenLogo")] Graphic? logo;
    [Look("EntryScreenData.ErrorMsgTxt")] Label? errorTxt;
}
