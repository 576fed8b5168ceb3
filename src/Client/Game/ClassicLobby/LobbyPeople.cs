/*
 * Matches the figures in the lobby to the list of players in the room. syncPlayersWithGameManager
 * does the main work: it creates missing figures through Welcome and AddPlayer and drops others
 * through Remove, all by player id. The dictionary of figures belongs to the game manager's object
 * data, so its contents are shared state and not private to this component. Sounds about arrivals
 * and departures share one cooldown, which runs down every frame, while a coroutine started on the
 * first frame plays random clips regardless of it. Spawn points have to be set before players
 * arrive, since PlaceOf otherwise puts them at (0, 0).
 */
using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>Keeps a figure in the classic lobby for each player in the room, and plays the voice of the local player's figure.</summary>
public sealed class LobbyPeople : Component
{
    const float kMaxVoiceCooldown = 3, kMinVoiceInterval = 5, kMaxVoiceInterval = 20;

    [Field] Template mPlayerPrefab = null!;
    [Field] SpawnPointGenerator spawnPointGenerator = null!;
    [Field] Stick fixedJoystick = null!;
    [Field] Stick floatingJoystick = null!;
    [Field] Label mPlayerLeftGameText = null!;
    [Field] Sound mPlayerJoinedClip = null!;
    [Field] Sound mPlayerLeftClip = null!;

    /// <summary>
    /// Seconds until the local figure may react to an arrival or departure again. It keeps falling
    /// below zero, and only a negative value allows a voice.
    /// </summary>
    float mPlayerVoiceOutputCoolDown;

    static GameManager Game => GameManager.GetInstance();
    static Dictionary<string, AcsLobbyPlayerController> Figures => Game.GameObjectData.PlayersDict;
    /// <summary>
    /// Looked up at each use, because the local figure is replaced when its player changes between
    /// watching and playing. Null while there is no such figure.
    /// </summary>
    static PlayerVoiceController? MyVoice => Game.GetMyPlayerController()?.Node.GetBelow<PlayerVoiceController>();

    protected override void OnFirstFrame() => Run(PlayRandomVoiceForMyPlayer());

    protected override void OnFrame() => mPlayerVoiceOutputCoolDown -= Clock.Delta;

    public void SetSpawnPoints(Node? lobby) => spawnPointGenerator.SetSpawnPoints(lobby);

    /// <summary>Creates the figures that are missing, and removes those of players who have left.</summary>
    /// <param name="spawnIf">Whether the player with this id has just arrived. The new figure then appears at a spawn point, with a sound.</param>
    public void syncPlayersWithGameManager(Func<string, bool> spawnIf, bool showLeftMsg)
    {
        // Of the spectators, only the local player has a figure.
        var players = Game.GameData.Game?.PlayersWithMeSpectating.FindAll(player => player.IsMe || !player.IsSpectator) ?? [];
        foreach (var player in players)
        {
            // A player who changed between watching and playing needs another figure.
            if (HasOldFigure(player)) Remove(player.Id);
            // This check must follow the removal above: the id is then missing, so the replacement
            // is made in the same pass.
            if (!Figures.ContainsKey(player.Id)) Welcome(player, spawnIf(player.Id));
        }
        var idsInRoom = players.Select(player => player.Id);
        // Copied to a list because Remove changes the dictionary during the loop. With figures a,
        // b and c and a room of a and c, only b departs. Without a game the room counts as empty,
        // so every figure goes.
        var departedIds = Figures.Keys.Except(idsInRoom).ToList();
        foreach (string id in departedIds)
        {
            // The name is read from the figure's node, where AddPlayer stored it, so this must
            // come before Remove.
            if (showLeftMsg && Figures[id].IsAlive()) TellLeft(Figures[id].Node.Name);
            Remove(id);
            QZ_SoundManager.Instance.PlayAudioClip(mPlayerLeftClip);
            // If several players leave at once, the first call starts the cooldown and the others
            // stay silent.
            PlayVoiceOnJoinOrLeft(didLeave: true);
        }
        Game.SetLobbyStateOnChat();
    }

    static bool HasOldFigure(Player player)
    {
        if (!Figures.TryGetValue(player.Id, out var figure) || !figure.IsAlive()) return false;
        // AddPlayer gives spectators seat -1, so the sign tells how the figure was made. A figure
        // with seat -1 whose player now plays is therefore outdated.
        bool wasSpectator = figure.Seat < 0;
        return wasSpectator != player.IsSpectator;
    }

    /// <summary>
    /// Builds and places a figure but doesn't register it; Welcome puts it into the dictionary.
    /// </summary>
    public AcsLobbyPlayerController AddPlayer(Player player, bool spawn)
    {
        var position = PlaceOf(player, spawn);
        var figure = mPlayerPrefab.Make(Node).Get<AcsLobbyPlayerController>()!;
        figure.Node.Name = player.Avatar?.DisplayName ?? player.Id;
        figure.PlayerId = player.Id;
        figure.ClassicPlayer = player;
        figure.mainPlayer = player.IsMe;
        figure.pSubState = SubState.Lobby;
        figure.Seat = player.IsSpectator ? -1 : player.SpawnIndex;
        // Only the local player's figure is steered by the sticks on this screen.
        if (player.IsMe)
        {
            figure.joystick = fixedJoystick;
            figure.floatingJoystick = floatingJoystick;
        }
        // The flag also decides whether the figure appears with an animation.
        figure.SpawnAt(position, spawn);
        figure.Node.Add<ClassicWalker>();
        return figure;
    }

    /// <summary>
    /// Destroys the figures directly, without the vanishing, sounds and messages of a normal
    /// departure.
    /// </summary>
    public void Clear()
    {
        foreach (var figure in Figures.Values.Where(figure => figure.IsAlive())) figure.Node.Destroy();
        Figures.Clear();
    }

    public void OnAnimation(AnimationData animation)
    {
        if (animation.Type != AnimationType.EMOTE || Game.GetPlayerController(animation.PlayerId) is not { } figure) return;
        var player = Game.GameData.GetPlayerById(animation.PlayerId);
        figure.ShowEmote($"{animation.ReactionEmojiId}", ClassicFigure.ColorOf(player));
    }

    void Welcome(Player player, bool spawn)
    {
        Figures[player.Id] = AddPlayer(player, spawn);
        // Players who were already there appear silently, and listeners aren't told of an arrival.
        if (!spawn) return;
        QZ_SoundManager.Instance.PlayAudioClip(mPlayerJoinedClip);
        PlayVoiceOnJoinOrLeft(didLeave: false);
        const bool hasJoined = true;
        QZ_GameEventHandler.Instance().OnPlayerJoinedOrLeftLobby?.Invoke(hasJoined, player);
    }

    static void Remove(string id)
    {
        // The entry is taken out first, so the id is free for a new figure while the old one
        // vanishes. An unknown id changes nothing.
        if (Figures.Remove(id, out var figure) && figure.IsAlive()) figure.Vanish();
    }

    void TellLeft(string name)
    {
        // Stops a fade still running for an earlier departure, which would otherwise act on the
        // new message.
        Tween.StopAll(mPlayerLeftGameText.Node);
        QZ_UtilityClass.SetPlayerLeftFadeOutText(mPlayerLeftGameText, name);
    }

    Vector2 PlaceOf(Player player, bool spawn)
    {
        if (player.IsSpectator) return default;
        // The known position counts only for a player who hasn't just arrived; without one, a
        // spawn point is used as for a newcomer.
        if (!spawn && player.Position is { } at) return new(at.GetPosX(), at.GetPosY());
        // Indices beyond the last spawn point wrap around: with 8 points, index 9 gives point 1.
        // The length check also prevents a division by zero.
        return spawnPointGenerator.GetSpawnPoints() is { Length: > 0 } seats ? seats[player.SpawnIndex % seats.Length] : default;
    }

    void PlayVoiceOnJoinOrLeft(bool didLeave)
    {
        if (mPlayerVoiceOutputCoolDown >= 0) return;
        // The random factor is at least 0 and below 1, so the pause is shorter than 3 seconds; 0.5
        // gives 1.5 seconds.
        mPlayerVoiceOutputCoolDown = App.Random.NextSingle() * kMaxVoiceCooldown;
        if (didLeave) MyVoice?.PlayRandomSadClip();
        else MyVoice?.PlayRandomHappyClip();
    }

    static IEnumerator PlayRandomVoiceForMyPlayer()
    {
        while (true)
        {
            // Waits before the first clip too. The figure is looked up after the wait, so the loop
            // outlasts times without one.
            yield return Wait.Seconds(Util.GetRandomNumber(kMinVoiceInterval, kMaxVoiceInterval));
            MyVoice?.PlayRandomGiberrishClip();
        }
    }
}
