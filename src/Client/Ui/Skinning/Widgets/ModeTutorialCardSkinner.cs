namespace Client;

/// <summary>Applies the skin to a card with rules of a mode.</summary>
public sealed class ModeTutorialCardSkinner : UISkinner
{
    [Look("ModeTutorialScreenData.SmallIconBg")] Graphic? smallIconBg;
    [Look("ModeTutorialScreenData.DescTxt")] Label? descText;
}
