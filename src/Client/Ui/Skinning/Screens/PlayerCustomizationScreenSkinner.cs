namespace Client;

/// <summary>Applies the skin to the wardrobe.</summary>
public sealed class PlayerCustomizationScreenSkinner : UISkinner
{
    [Look("PlayerCustomizationData.SelectedItemBG")] Graphic? seletectItemBG;
    [Look("PlayerCustomizationData.GridMenuBG")] Graphic? windowBg;
    [Look("PlayerCustomizationData.HeaderText")] Label? headerTxt;
    [Look("PlayerCustomizationData.SelectedItemNameText")] Label? selectedItemText;
    [Look("PlayerCustomizationData.SelectedItemInfoText")] Label? seletedItemInfoText;
    [Look("PlayerCustomizationData.MenuItem")] CustomizationMenu? customizationMenu;
}
