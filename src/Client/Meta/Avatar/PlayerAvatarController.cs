/*
 * Keeps the name, squad ring and arrow of a figure in line with the Actor passed to Init.
 * DisplayName derives colours and visibility from that player and the room state, and HideName
 * takes them away. FollowHeight, scheduled on creation, keeps the arrow above the figure, except
 * while DPGSetPlayerIndicatorColor lets it bob; mIsArrowDancing separates the two.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>A party player's figure in the arena: his look, his name, the ring of his squad, and the arrow over me.</summary>
public sealed class PlayerAvatarController : Component
{
    const float kArrowGap = 0.05f, kArrowRise = 0.3f, kArrowTime = 0.5f, kMeasures = 0.3f;
    const int kNameLength = 12;

    static readonly Color sMe = Color.Parse("#8BE04E")!.Value, sMate = Color.Parse("#73BBFF")!.Value;

    [Field] Skeleton HumanAnim = null!;
    [Field] Label nameLabel = null!;
    [Field] Node? mArrow;
    [Field] Image? sprArrowColor;
    [Field] Node mRing = null!;
    [Field] Image sprRingColor = null!;

    bool mIsArrowDancing;

    public Actor? Player { get; private set; }

    static State? Room => GameManager.GetInstance().GameData.State;
    /// <summary>
    /// Empty stands for no squad, also while there is no player.
    /// </summary>
    string Squad => Player.PlayerIds()?.SquadId ?? "";

    protected override void OnCreated() => Schedule(FollowHeight, kMeasures, kMeasures);

    /// <summary>From the feet to the tip of the hat.</summary>
    public float GetPlayerHeight() => HumanAnim.Top * HumanAnim.Node.Scale.Y;

    public void Init(Actor player)
    {
        Player = player;
        DisplayName();
    }

    public void DisplayName()
    {
        if (Player.IsSpectator()) return;
        // Without the check for an empty squad, two players who have none would count as mates.
        bool isMe = Player.IsMe(), isMate = Squad != "" && Room.MyPlayer().PlayerIds()?.SquadId == Squad;
        nameLabel.Node.Active = true;
        nameLabel.Text = Label.Escape(QZ_UtilityClass.GetShortenedString(Player.Avatar()?.DisplayName ?? "", kNameLength));
        nameLabel.Color = isMe ? sMe : isMate ? sMate : Color.White;
        if (mArrow != null) mArrow.Active = isMe;
        mRing.Active = Squad != "";
        sprRingColor.Color = GameManager.GetSquardColor(Squad);
    }

    public void HideName()
    {
        nameLabel.Text = "";
        mRing.Active = false;
        if (mArrow != null) mArrow.Active = false;
    }

    public void SetSortOrder(int order)
    {
        HumanAnim.SortOrder = order;
        // The name lies one above the figure and the ring one below: order 5 gives 6 and 4. At 0
        // or less the ring moves to the "Marks" layer.
        nameLabel.SortOrder = order + 1;
        // What he stands on is drawn over the ground, or over things that lie on it.
        (sprRingColor.SortLayer, sprRingColor.SortOrder) = order > 0 ? (HumanAnim.SortLayer, order - 1) : ("Marks", 1);
    }

    public void DPGSetPlayerIndicatorColor(bool animate, bool resetColor)
    {
        if (mArrow != null)
        {
            // A running loop or follow move would fight over the position that is set next.
            Tween.StopAll(mArrow);
            mIsArrowDancing = animate;
            mArrow.Position = mArrow.Position with { Y = GetPlayerHeight() + kArrowGap };
            if (animate) mArrow.MoveTo(null, mArrow.Position.Y + kArrowRise, kArrowTime).Loop(-1, LoopKind.Back);
        }
        if (sprArrowColor != null) sprArrowColor.Color = resetColor ? GameManager.GetSquardColor(Squad) : new Color(1, 0, 0);
    }

    /// <summary>Heroes wear hats of every size.</summary>
    void FollowHeight()
    {
        // Each move lasts as long as the interval between calls, so the arrow glides instead of
        // jumping.
        if (mArrow is { Active: true } && !mIsArrowDancing) mArrow.MoveTo(null, GetPlayerHeight() + kArrowGap, kMeasures);
    }
}
