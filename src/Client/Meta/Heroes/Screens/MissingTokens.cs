using Quorrels.UI.Screens;

namespace Client;

/// <summary>What a player is told and offered whose hero lacks the tokens for his next level.</summary>
static class MissingTokens
{
    /// <summary>Offers the crate that suits his purse and the hero. False if there is none to be had.</summary>
    public static bool CheckForCratePopup(IPlayerHero hero)
    {
        if (GameManager.GetInstance().CrateManager is not { } crates) return false;
        int gems = (int)PurchaseManager.Instance.GetWalletDetails(GameElementCurrencyType.Gem);
        var crate = crates.GetCrateForRequiredAmount(gems, hero.Configuration.Rarity);
        // nobody is recommended a crate that never holds what he lacks
        if (crate?.HeroList.Contains(hero.Configuration.HeroName) != true)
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

    /// <summary>Says where tokens come from, with the way to the shop.</summary>
    public static void Tell(Action? onLeave = null)
    {
        string message = ScriptLocalization.Get("NOT ENOUGH UPGRADE TOKENS PLEASE PURCHASE CRATES FOR TOKENS");
        QZPopUpManager.Instance?.ShowDefaultAlertDialog(message, null, GoToStore, QZ_UI_Screen_Strings.GO_TO_STORE, () => { }, QZ_UI_Screen_Strings.CANCEL);

        void GoToStore()
        {
            OfferShopScreen.Open();
            onLeave?.Invoke();
        }
    }
}
