namespace Client;

/// <summary>Everybody for himself: where I land.</summary>
public sealed class BattleRoyaleReveal : RevealScreen
{
    [Field] Label txtSpawnLocation = null!;
    [Field] Image spawnLocationIcon = null!;
    /// <summary>In the order of the places.</summary>
    [Field] List<Sprite> spawnIcons = [];

    protected override void Fill()
    {
        txtTeamBattle.Text = NameOfMatch(ScriptLocalization.Get("BATTLE ROYALE"));
        txtObjective.Text = ScriptLocalization.Get("BE THE LAST ONE SURVIVING");
        // who lands nowhere is shown the eye that the template has
        if (Room.MyPlayer() is not { } me || me.IsSpectator() || CTFSpawnPositionScript.Instance is not { } places) return;
        txtSpawnLocation.Text = places.GetSpawnLocationName(me).ToUpperInvariant();
        spawnLocationIcon.Sprite = spawnIcons[(int)places.GetSpawnLocation(me)];
    }
}
