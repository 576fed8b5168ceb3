/*
 * Ties one character to its Player and builds the loadout that switches its weapons. One
 * SetPlayerComponents takes an actor from a room, the other just a hero; both dispose of the
 * previous loadout, build a new one around InputController and update the minimap. Until one of
 * them has run, SetPrimary and SetSecondary do nothing.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>Connects a character of the match with its player in the room and with its weapons.</summary>
public sealed class PWPlayerController : Component
{
    [Field] public PWInputController InputController = null!;
    [Field] public MinimapPlayerScript minimapPlayerScript = null!;
    [Field] Node? SpectatorEye;

    public Actor? Player { get; set; }
    /// <summary>True for the local player.</summary>
    public bool mainPlayer { get; set; }
    public bool IsOnMinimap => minimapPlayerScript.Enabled;
    public IGunLoadout? loadout { get; private set; }
    public IGunLoadout? Loadout => loadout;
    public Character? Character => Node.Get<Character>();

    public void SetCurrentPlayerProperties()
    {
        // Copies the present values, so Player and mainPlayer must be set before the call.
        InputController.Player = Player;
        if (mainPlayer) InputController.mainPlayer = true;
    }

    public void SetPlayerComponents(Actor actor)
    {
        Player = actor;
        GameManager game = GameManager.GetInstance();
        (loadout as IDisposable)?.Dispose();
        // The loadout gets a null hero if the actor has no hero data, and a null mode setting if
        // configData is null.
        loadout = new GunLoadout(actor, actor.GetHeroData()?.GetPlayerHero(), game.configData?.gameDataConfig.GetModeSetting(game.Mode), InputController);
        SetMinimapPlayer();
    }

    /// <summary>Sets up the character in a scene without a room.</summary>
    public void SetPlayerComponents(IPlayerHero hero)
    {
        (loadout as IDisposable)?.Dispose();
        loadout = new FtueGunLoadout(hero, InputController);
        SetMinimapPlayer();
    }

    public void SetPrimary() => loadout?.SwitchWeapon((int)WeaponSlotType.PRIMARY);
    public void SetSecondary() => loadout?.SwitchWeapon((int)WeaponSlotType.SECONDARY);

    public void SetMinimapPlayer()
    {
        MinimapPlayer(true);
        // After the overload for a hero, Player is null here unless it was set separately.
        minimapPlayerScript.SetMinimapPlayer(Player);
    }

    public void MinimapPlayer(bool shown) => minimapPlayerScript.Enabled = shown;

    public void SpectatorShowHide(bool shown)
    {
        if (SpectatorEye is not null) SpectatorEye.Active = shown;
    }

    protected override void OnDestroyed() => (loadout as IDisposable)?.Dispose();
}
