namespace Client;

/// <summary>Applies the skin to an item in the wardrobe.</summary>
public sealed class PlayerCustomizationPrefabSkinner : UISkinner
{
    [Field] CustomizationTab Tab;
    [Field] List<Graphic> bgList = [];
    [Look("PlayerCustomizationData.OwnedCircleBG")] Graphic? owendCircleImg;
    [Look("PlayerCustomizationData.OwnedTickIcon")] Graphic? ownedTickImg;
    [Look("PlayerCustomizationData.ItemOfferText")] Label? itemText;

    public override void ApplySkin()
    {
        var back = ImageAt(Tab == CustomizationTab.Color ? "PlayerCustomizationData.CustomizeGridColorItemBG" : "PlayerCustomizationData.CustomizeGridItemBG");
        bgList.ForEach(image => SetPicture(image, back));
        base.ApplySkin();
    }
}
