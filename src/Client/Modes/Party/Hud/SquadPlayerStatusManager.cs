using Protocol.Rooms;

namespace Client;

/// <summary>My squad at the edge of the picture.</summary>
public sealed class SquadPlayerStatusManager : Component
{
    const float kFirst = 18, kApart = 126, kTop = -20;

    [Field] Node mSquadBg = null!;
    [Field] Template Template_SquadPlayerStatus = null!;

    public static SquadPlayerStatusManager? Instance { get; private set; }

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
        // I come first.
        foreach (var player in PartyRoom.State.Members(squad.Players.Concat(squad.LeftPlayers)).OrderByDescending(member => member.IsMe()))
        {
            if (listSquads.ContainsKey(player.Id)) continue;
            var widget = Template_SquadPlayerStatus.Make(mSquadBg).Get<SquadPlayerStatusScript>()!;
            widget.Node.Active = true;
            widget.Rect.Position = new(kFirst + kApart * listSquads.Count, kTop);
            widget.SetSquadPlayer(player);
            listSquads[player.Id] = widget;
        }
        ReSetSquadStatus();
        mSquadBg.Rect!.SizeDelta = mSquadBg.Rect.SizeDelta with { X = 2 * kFirst + kApart * listSquads.Count };
    }

    void ReSetSquadStatus()
    {
        foreach (var widget in listSquads.Values) widget.ReSetSquadAvatar();
    }

    /// <summary>Those of a game belong to it alone.</summary>
    public void HidePoints()
    {
        foreach (var widget in listSquads.Values) widget.DisableScoreTxt();
    }

    public void OnPlayerLeft()
    {
        foreach (var widget in listSquads.Values) widget.UpadetSquadStatus();
    }
}
