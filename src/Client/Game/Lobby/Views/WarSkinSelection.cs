using Tarsel.Analytics;

namespace Client;

/// <summary>Shows heroes to choose from. A tap on one that the player owns equips it.</summary>
public sealed class WarSkinSelection : Component
{
    [Field] List<SkinSelectionScript> warSkinList = [];

    static GameManager Game => GameManager.GetInstance();

    protected override void OnFirstFrame() => Init();

    public void Init()
    {
        if (Game.HeroManager?.CurrentHeroInventory is not { } heroes) return;
        var shown = heroes.GetSupportedHeros();
        for (int i = 0; i < warSkinList.Count; i++)
        {
            var cell = warSkinList[i];
            cell.Node.Active = i < shown.Count;
            if (!cell.Node.Active) continue;
            cell.Init(shown[i], heroes.IsHeroUnlocked(shown[i].Configuration), i, OnSelection);
            cell.Selection.Active = heroes.IsHeroEquipped(shown[i].Configuration.Id);
        }
    }

    void OnEquipSuccess(SkinSelectionScript chosen)
    {
        foreach (var cell in warSkinList) cell.Selection.Active = cell == chosen;
    }

    void OnSelection(IPlayerHero hero, SkinSelectionScript cell)
    {
        QZGameAnalyticsDataHandler.LogUIInteractionEvent("Click", "Lobby_Screen", "SkinSelect", "Lobby_Screen_UI");
        EquipHero(hero, cell);
    }

    /// <summary>Equips the hero if the player owns it, and sends it to the room once the change is saved. Spectators can't change their hero.</summary>
    void EquipHero(IPlayerHero hero, SkinSelectionScript cell)
    {
        if (Game.GameData.GetMyPlayer() is { IsSpectator: true }) return;
        if (Game.HeroManager?.CurrentHeroInventory is not { } heroes || !heroes.IsHeroUnlocked(hero.Configuration)) return;
        heroes.EquipHero(hero.Configuration, isDone =>
        {
            if (!isDone) return;
            Game.UpdateSFSHeroData(hero);
            Game.GetMyClassicFigure()?.UpdateHero();
            if (this.IsAlive()) OnEquipSuccess(cell);
        });
    }
}
