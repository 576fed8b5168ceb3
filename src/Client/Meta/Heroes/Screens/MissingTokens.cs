using Quorrels.UI.Screens;

namespace Client;

/// <summary>Suggests ways to get more tokens when the player has too few for a hero's next level.</summary>
static class MissingTokens
{
    /// <summary>Offers a crate that contains cards of the hero. Returns false if there is none.</summary>
    public static bool CheckForCratePopup(IPlayerHero hero)
    {
        if (GameManager.GetInstance().CrateManager is not { } crates) return false;
        int gems = (int)PurchaseManager.Instance.GetWalletDetails(GameElementCurrencyType.Gem);
        var crate = crates.GetCrateForRequiredAmount(gems, hero.Configuration.Rarity);
        // That crate may not contain the hero's cards. Then the last one in the shop that does is offered instead.
        bool hasCards = crate?.HeroList.Contains(hero.Configuration.HeroName) == true;
        if (!hasCards)
            crate = crates.GetStoreCratesToDisplay().LastOrDefault(other => other.HeroList.Contains(hero.Configuration.HeroName));
        if (crate is null) return false;
        OfferPopup.Open(new OfferPopupArgs(crate.Id, crate.Rarity)
        {
            HeroId = hero.BaseId,
            IsRecommended = true,
            Location = "Heros_Screen",
            Action = "Click",
            Type = "Upgrade_" + hero.Configuration.HeroName,
        });
        return true;
    }

    /// <summary>Explains where tokens come from, and offers to open the shop.</summary>
    public static void ShowAlert(Action? onLeave = null)
    {
        string message = ScriptLocalization.Get("NOT ENOUGH UPGRADE TOKENS PLEASE PURCHASE CRATES FOR TOKENS");
        QZPopUpManager.Instance?.ShowDefaultAlertDialog(message, onClickOfPosBtn: GoToStore, posBtnText: QZ_UI_Screen_Strings.GO_TO_STORE,
            onClickOfNegBtn: DefaultAlertInfo.JustClose, negBtnText: QZ_UI_Screen_Strings.CANCEL);

        void GoToStore()
        {
            OfferShopScreen.Open();
            onLeave?.Invoke();
        }
    }
}
