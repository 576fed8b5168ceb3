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
        bool showsColors = Tab == CustomizationTab.Color;
        string entry = showsColors ? "PlayerCustomizationData.CustomizeGridColorItemBG" : "PlayerCustomizationData.CustomizeGridItemBG";
        var look = ImageAt(entry);
        bgList.ForEach(image => SetPicture(image, look));
        base.ApplySkin();
    }
}
