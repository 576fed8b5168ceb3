using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>Tells for a moment which of my mates is out.</summary>
public sealed class SquadEliminateUpdateManager : Component
{
    const int MaxShownCount = 4;
    const float kLater = 2, kSlide = 0.4f, Lifetime = 3, kGap = 66;

    [Field] Node update = null!;
    [Field] Image mIcon = null!;

    readonly List<Node> mShown = [];

    public static SquadEliminateUpdateManager? Instance { get; private set; }

    protected override void OnCreated()
    {
        Instance = this;
        update.Active = false;
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    public void ShowStatus(Actor player) => Schedule(() => Announce(player.Avatar()?.DisplayName ?? "", player.PlayerIds()?.SquadId ?? ""), kLater);

    void Announce(string name, string squadId)
    {
        if (mShown.Count >= MaxShownCount) return;
        mIcon.Sprite = DPGUIColorInfoHandler.GetTeamUIInfoFor(squadId)?.TeamIcon;
        var entry = update.Copy();
        entry.Active = true;
        entry.GetBelow<Label>()!.Text = $"<color=#{PartyMessages.LightCode(squadId)}>{Label.Escape(name)}</color> {QZ_UI_Screen_Strings.ELIMINATED}!";
        mShown.Add(entry);
        Run(Pass(entry));
    }

    IEnumerator Pass(Node entry)
    {
        float x = entry.Rect!.Position.X;
        entry.Rect.Position = new(-entry.Rect.Size.X, entry.Rect.Position.Y - kGap * (mShown.Count - 1));
        yield return entry.Rect.SlideTo(x, null, kSlide);
        yield return Wait.Seconds(Lifetime);
        yield return entry.Rect.SlideTo(-entry.Rect.Size.X, null, kSlide);
        mShown.Remove(entry);
        entry.Destroy();
    }
}
