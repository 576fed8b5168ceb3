using Protocol.Rooms;

namespace Client;

/// <summary>Everybody for himself: where I land.</summary>
public sealed class BattleRoyaleReveal : RoyaleReveal
{
    /// <summary>In the order of the places.</summary>
    static readonly string[] spawnIcons = ["place_metro", "place_bus_stop", "place_train_station", "place_sea_link"];

    [Field] Label txtObjective = null!;
    [Field] Label txtSpawnLocation = null!;
    [Field] Image spawnLocationIcon = null!;

    protected override void Fill()
    {
        txtObjective.Text = ScriptLocalization.Get("BE THE LAST ONE SURVIVING");
        Actor? me = GameManager.GetInstance().GameData.State.MyPlayer();
        bool lands = me is not null && !me.IsSpectator() && CTFSpawnPositionScript.Instance is not null;
        spawnLocationIcon.Node.Active = lands;
        txtSpawnLocation.Text = lands ? CTFSpawnPositionScript.Instance!.GetSpawnLocationName(me!).ToUpperInvariant() : QZ_UI_Screen_Strings.YOU_CAN_SPECTATE_THE_GAME;
        if (lands) spawnLocationIcon.Sprite = Content.Get<Sprite>(spawnIcons[(int)CTFSpawnPositionScript.Instance!.GetSpawnLocation(me!)]);
    }
}
