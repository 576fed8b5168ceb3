/*
 * Keeps one icon per squad member in a dictionary keyed by player id. While the component is
 * enabled, a join, a departure or a full refresh runs UpdatePlayerHUD, which first makes icons for
 * ids it has not met and then restyles the stored ones from the room's current player list. Icons
 * stay in the dictionary after their player has gone, which is what lets a leaver be shown crossed
 * out.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>The icons of the local player's squad. Players who have left are crossed out.</summary>
public sealed class SILHudShowMyTeamScript : Component
{
    const float kLeftAlpha = 0.35f;

    [Field] Template pfab_PlayerIcon = null!;
    [Field] Node m_Content = null!;

    readonly Dictionary<string, Node> dicPlayerIcon = [];

    static GameManager Game => GameManager.GetInstance();

    protected override void OnEnabled()
    {
        // Events raised while the component was disabled were not heard, so the update below
        // catches up on them.
        Game.RaiseEvent += ListenToEvents;
        UpdatePlayerHUD();
    }

    protected override void OnDisabled() => Game.RaiseEvent -= ListenToEvents;

    public void UpdatePlayerHUD()
    {
        // Spectators don't see the icons. The node stays active, since it would otherwise miss the events that call this method.
        Node.Scale = Game.GameData.GetMyPlayer() is { IsSpectator: false } ? Vector2.One : Vector2.Zero;
        if (Game.GameData.Game is not { } room) return;
        AddMissingIcons();
        CrossOutLeavers(room);
    }

    void AddMissingIcons()
    {
        // Any role other than PUMBLE, also NONE when there is no local player, gets the guards.
        var squad = IslandQueries.MySquad == PlayerRole.PUMBLE ? Game.GameData.GetAllPumbles() : Game.GameData.GetAllGuards();
        foreach (var player in squad)
        {
            // Skipping known ids makes repeated calls harmless: a player who comes back under the
            // same id gets no second icon.
            if (player.IsSpectator || dicPlayerIcon.ContainsKey(player.Id)) continue;
            var icon = pfab_PlayerIcon.Make(m_Content);
            icon.GetBelow<PlayerIcon>()?.SetPlayerColor(player.Avatar?.Color);
            InitVoiceChatUI(icon, player);
            dicPlayerIcon[player.Id] = icon;
        }
    }

    void CrossOutLeavers(Game room)
    {
        foreach (var (id, icon) in dicPlayerIcon)
        {
            // Both states are set on each pass, so the cross and the fading go away again if the
            // id returns to the room.
            bool isHere = room.Players.Exists(player => player.Id == id);
            icon.Find("Cross")!.Active = !isHere;
            icon.Get<FadeGroup>()!.Alpha = isHere ? 1 : kLeftAlpha;
            // Players who have left come last.
            if (!isHere) icon.Index = int.MaxValue;
        }
    }

    static void InitVoiceChatUI(Node icon, Player player) => icon.GetBelow<VoiceChatPlayerUI>()?.Init(player.Id);

    void ListenToEvents(string name, CoreEvent? gameEvent)
    {
        if (gameEvent is PlayerLeftEvent or PlayerJoinedEvent or FullStateRefreshEvent) UpdatePlayerHUD();
    }
}
