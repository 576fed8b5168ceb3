/*
 * Overrides the button, caption and target of LobbyStoreView, so that the shared store button
 * leads to the pet shop.
 */
namespace Client;

/// <summary>Button that opens the pet shop.</summary>
public sealed class ChangePetView : LobbyStoreView
{
    [Field] CustomButtonView petShopBtn = null!;

    protected override CustomButtonView Button => petShopBtn;
    protected override string Caption => "PET";
    protected override PopUp.Id Target => ScreenId.PetShopScreenId;

    protected override void OpenTarget() => PetShopScript.Open();
}
