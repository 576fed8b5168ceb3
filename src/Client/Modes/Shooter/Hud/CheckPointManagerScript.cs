using Protocol.Rooms;

namespace Client;

/// <summary>Shows the places that the squad has marked: the last one of each member.</summary>
public sealed class CheckPointManagerScript : EdgeArrows<CheckPointArrowScript>
{
    const float kMargin = 0.1f, kIconHeight = 0.5f, kFadeTime = 1;

    /// <summary>Half the width and half the height of the ellipse around the player on which the arrows stand.</summary>
    static readonly Vector2 sOrbit = new(13.5f, 8.5f);

    [Field] Template prfb_CheckPointArrow = null!;
    [Field] Template prfb_CheckPointArrowMiniMap = null!;

    /// <summary>The marks on the minimap and the large map, by the id of the player who has placed them.</summary>
    readonly Dictionary<string, List<Node>> dicMiniMapArrow = [];

    public static CheckPointManagerScript? Instance { get; private set; }

    static Actor? myActor => GameManager.GetInstance().GameData.State.MyPlayer();

    public void AddArrrowToPos(Actor actor, Vector2 toPos, Sprite? sprite, string sColor)
    {
        if (isMyDead || myActor.IsSpectator()) return;
        DeleteArrrowByPlayerId(actor.Id);
        var arrow = prfb_CheckPointArrow.Make(Node).Get<CheckPointArrowScript>()!;
        arrow.SetImage(actor, sprite, sColor);
        dicArrow[actor.Id] = arrow;
        AddCheckPointMiniMap(actor, sprite, toPos, sColor);
        dicTargetPos[actor.Id] = toPos;
    }

    public void DeleteArrrowByPlayerId(string sPlayerId)
    {
        if (dicMiniMapArrow.Remove(sPlayerId, out var marks)) marks.ForEach(mark => mark.Destroy());
        FadeAway(sPlayerId, kFadeTime);
    }

    public override void DeleteAllArrrow()
    {
        base.DeleteAllArrrow();
        foreach (var mark in dicMiniMapArrow.Values.SelectMany(marks => marks)) mark.Destroy();
        dicMiniMapArrow.Clear();
    }

    protected override void OnCreated() => Instance = this;

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override void UpdateArrowDirection(Vector2 me)
    {
        foreach (var (id, arrow) in dicArrow)
        {
            var target = dicTargetPos[id];
            bool isSeen = EdgeArrow.IsSeen(target, kMargin);
            // While the place is on the screen, an icon marks it, without the arrow.
            if (isSeen) arrow.HideArrow();
            else arrow.ShowArrow(EdgeArrow.AngleOf(me, target));
            arrow.Node.WorldPosition = isSeen ? target + new Vector2(0, kIconHeight) : EdgeArrow.PlaceOf(me, target, sOrbit);
        }
    }

    void AddCheckPointMiniMap(Actor actor, Sprite? sprite, Vector2 v3Pos, string sColor)
    {
        dicMiniMapArrow[actor.Id] = MinimapCameraFollow.AddMark(prfb_CheckPointArrowMiniMap, v3Pos);
        foreach (var mark in dicMiniMapArrow[actor.Id]) mark.Get<CheckPointArrowMiniMapScript>()!.SetImage(sprite, actor, sColor);
    }
}
