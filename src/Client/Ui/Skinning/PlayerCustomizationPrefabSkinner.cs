namespace Client;

/// <summary>Dresses an item of the wardrobe in the skin's looks.</summary>
public sealed class PlayerCustomizationPrefabSkinner : UISkinner
{
    [Look("PlayerCustomizationData.CustomizeGridItemBG")] List<Graphic> bgList = [];
    [Look("PlayerCustomizationData.OwnedCircleBG")] Graphic? owendCircleImg;
    [Look("PlayerCustomizationData.OwnedTickIcon")] Graphic? ownedTickImg;
    [Look("PlayerCustomizationData.ItemOfferText")] Label? itemText;
}
