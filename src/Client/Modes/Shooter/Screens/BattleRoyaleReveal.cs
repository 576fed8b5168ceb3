namespace Client;

/// <summary>Introduces a solo battle royale, and shows where the player lands.</summary>
public sealed class BattleRoyaleReveal : RevealScreen
{
    [Field] Label txtSpawnLocation = null!;
    [Field] Image spawnLocationIcon = null!;
    /// <summary>Icons of the places, in the order of <see cref="SpawnLocationBR"/>.</summary>
    [Field] List<Sprite> spawnIcons = [];

    protected override void Fill()
    {
        txtTeamBattle.Text = NameOfMatch(ScriptLocalization.Get("BATTLE ROYALE"));
        txtObjective.Text = ScriptLocalization.Get("BE THE LAST ONE SURVIVING");
        // Spectators don't land. For them the icon of the template stays, which is an eye.
        if (Room.MyPlayer() is not { } me || me.IsSpectator() || CTFSpawnPositionScript.Instance is not { } places) return;
        txtSpawnLocation.Text = places.GetSpawnLocationName(me).ToUpperInvariant();
        spawnLocationIcon.Sprite = spawnIcons[(int)places.GetSpawnLocation(me)];
    }
}
