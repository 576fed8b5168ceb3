using Protocol.Rooms;

namespace Client;

/// <summary>Shows the player's squad at the edge of the screen.</summary>
public sealed class SquadPlayerStatusManager : Component
{
    const float kMargin = 18, kSpacing = 126, kTopOffset = -20;

    [Field] Node mSquadBg = null!;
    [Field] Template Template_SquadPlayerStatus = null!;

    public static SquadPlayerStatusManager? Instance { get; private set; }

    /// <summary>The portraits of the squad's members, by player id.</summary>
    public Dictionary<string, SquadPlayerStatusScript> listSquads { get; } = [];

    protected override void OnCreated()
    {
        Instance = this;
        mSquadBg.Active = false;
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    public void InitSquadPlayer()
    {
        if (PartyRoom.IsWatching || PartyRoom.SquadOf(PartyRoom.MySquadId) is not { } squad) return;
        mSquadBg.Active = true;
        foreach (var player in PartyRoom.State.Members(squad.Players.Concat(squad.LeftPlayers)).OrderByDescending(member => member.IsMe()))
        {
            if (listSquads.ContainsKey(player.Id)) continue;
            var widget = Template_SquadPlayerStatus.Make(mSquadBg).Get<SquadPlayerStatusScript>()!;
            widget.Node.Active = true;
            widget.Rect.Position = new(kMargin + kSpacing * listSquads.Count, kTopOffset);
            widget.SetSquadPlayer(player);
            listSquads[player.Id] = widget;
        }
        ReSetSquadStatus();
        mSquadBg.Rect!.SizeDelta = mSquadBg.Rect.SizeDelta with { X = 2 * kMargin + kSpacing * listSquads.Count };
    }

    void ReSetSquadStatus()
    {
        foreach (var widget in listSquads.Values) widget.ReSetSquadAvatar();
    }

    /// <summary>Hides the points of the last game when another one begins.</summary>
    public void HidePoints()
    {
        foreach (var widget in listSquads.Values) widget.DisableScoreTxt();
    }

    /// <summary>Marks the members of the squad who have left.</summary>
    public void OnPlayerLeft()
    {
        foreach (var widget in listSquads.Values) widget.UpadetSquadStatus();
    }
}
