namespace Client;

/// <summary>Dresses a card of the rules in the skin's looks.</summary>
public sealed class ModeTutorialCardSkinner : UISkinner
{
    [Look("ModeTutorialScreenData.SmallIconBg")] Graphic? smallIconBg;
    [Look("ModeTutorialScreenData.DescTxt")] Label? descText;
}
