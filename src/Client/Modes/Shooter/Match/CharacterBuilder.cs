using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>Creates the characters when the client enters a match, and a ghost if the local player is a spectator.</summary>
sealed class CharacterBuilder(PWGameManager match, Template playerTemplate, Template? spectatorTemplate)
{
    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;

    public IEnumerator BuildPlayers()
    {
        var spectatorIds = Room.SpectatorPlayers().Select(actor => actor.Id).ToHashSet();
        var players = Room.Players().Where(actor => !spectatorIds.Contains(actor.Id)).ToList();
        match.HasMainPlayerRejoinedViaCode = players.Exists(actor => actor.IsMe() && actor.HasRejoinedViaCode());
        foreach (Actor actor in players)
        {
            // Our server never sends fewer than 0 lives. With 0 lives, a player still gets a character, to watch with.
            if (Game.IsLive && actor.GetNumberOfLives() < 0) continue;
            var controller = Build(actor);
            // A character is initialised in a later frame. Waiting for that frame also spreads the work, so that the game doesn't stutter.
            if (controller.InputController is { IsInitialised: false }) yield return null;
        }
    }

    public void BuildSpectator()
    {
        if (spectatorTemplate is null || Room.SpectatorPlayers().Find(actor => actor.IsMe()) is not { } me) return;
        var character = Place(spectatorTemplate, CTFSpawnPositionScript.Instance?.GetSpectatorSpawnPos() ?? Vector2.Zero);
        character.PlayerId = me.Id;
        SetLocalPlayer(character);
        match.Follow(character);
        CTFSpawnPositionScript.Instance?.EnableGhostCollision();
        Game.GameObjectData.PWSpectatorCharacter = character;
        // A spectator's client only shows the match, so this takes everybody off the layers on which they can be hit.
        foreach (var other in Cast.Characters) Layering.ChangeLayersRecursively(other.Node, "Ghost");
    }

    PWPlayerController Build(Actor actor)
    {
        bool mine = actor.IsMe();
        if (mine && match.HasMainPlayerRejoinedViaCode)
        {
            PWConsoleMessageScript.Instance?.InitConsoleMessage(QZ_UI_Screen_Strings.REJOIN_SUCCESSFULL,
                showDelay: 0, hideDelay: 2, messagingLevel: MessagingLevel.ALL);
        }
        var places = CTFSpawnPositionScript.Instance;
        var character = Place(playerTemplate, StartPlaceOf(actor, places?.GetSpawnPos(actor) ?? Vector2.Zero));
        character.PlayerId = actor.Id;
        character.Node.Name = $"{actor.Avatar()?.DisplayName}_Player";
        var player = character.Node.Get<PWPlayerController>()!;
        var controls = player.InputController;
        controls.isBlueTeam = places?.IsInTeam2(actor) ?? false;
        controls.isRedTeam = places?.IsInTeam1(actor) ?? false;
        player.Player = actor;
        player.mainPlayer = mine;
        if (mine) ConnectLocalPlayer(player, character, actor);
        Layering.ChangeLayersRecursively(character.Node, mine ? "Player" : "Enemies");
        Game.GameObjectData.PWPlayerDict[actor.Id] = player;
        player.SetPlayerComponents(actor);
        return player;
    }

    /// <summary>Connects the local player's character with the camera and the HUD. If the cone of vision is on, hides what the character can't see.</summary>
    void ConnectLocalPlayer(PWPlayerController player, Character character, Actor actor)
    {
        SetLocalPlayer(character);
        match.SetViewTarget(character);
        if (MyPumbleWarsManager.Instance is { } hud)
        {
            hud.SetPlayer(player.InputController, character.FindAbility<WeaponHandler>());
            hud.EnableJoysitcks(false);
        }
        match.mainPlayer = player;
        if (Game.ProfileManager is { isConeOfVisionEnabled: true }) character.Node.Add<FogOfWarCoreVision>();
        player.SetCurrentPlayerProperties();
        bool canOnlyWatch = Game.IsLive && actor.GetNumberOfLives() < 1;
        if (canOnlyWatch) Game.GameObjectData.PWSpectatorCharacter = character;
    }

    Vector2 StartPlaceOf(Actor actor, Vector2 spawnPoint)
    {
        if (!match.HasMainPlayerRejoinedViaCode) return spawnPoint;
        int? deathsBefore = actor.IsMe() ? LocalStorage.Instance.GetIntOrDefault(PWGameManager.kPumbleWarsDeathCount) : null;
        return RejoinPosition(actor, spawnPoint, deathsBefore);
    }

    /// <summary>
    /// Where a character stands after the local player has rejoined: at its last position in the room. If the local player was knocked out meanwhile, their
    /// own character stands at its spawn point.
    /// </summary>
    /// <param name="deathsBefore">The local player's knock-outs when the connection broke; null for other players.</param>
    internal static Vector2 RejoinPosition(Actor actor, Vector2 spawnPoint, int? deathsBefore)
    {
        if (actor.GetPlayerStats() is not { } stats || actor.PWPosition() is not { } stored) return spawnPoint;
        bool wasKnockedOut = deathsBefore is { } before && before != stats.totalDeath;
        return wasKnockedOut ? spawnPoint : new(Thousandths.ToUnits(stored.x), Thousandths.ToUnits(stored.y));
    }

    void SetLocalPlayer(Character character)
    {
        Cast.Players = [character];
        character.Input = match.InputManager;
    }

    static Character Place(Template template, Vector2 at)
    {
        var character = template.Make().Get<Character>()!;
        character.Node.WorldPosition = at;
        Cast.Characters.Add(character);
        return character;
    }
}
