using Protocol.Rooms;

namespace Client;

/// <summary>The places that my squad has marked, one for each of us.</summary>
public sealed class CheckPointManagerScript : Component
{
    const float kMargin = 0.1f, kLifted = 0.5f, kFades = 1;
    static readonly Vector2 sOrbit = new(13.5f, 8.5f);

    [Field] Template prfb_CheckPointArrow = null!;
    [Field] Template prfb_CheckPointArrowMiniMap = null!;

    readonly Dictionary<string, CheckPointArrowScript> dicArrow = [];
    readonly Dictionary<string, CheckPointArrowMiniMapScript> dicMiniMapArrow = [];
    readonly Dictionary<string, Vector2> dicTargetPos = [];
    bool isMyDead;

    public static CheckPointManagerScript? Instance { get; private set; }

    static Actor? myActor => GameManager.GetInstance().GameData.State.MyPlayer();

    public void AddArrrowToPos(Actor actor, Vector2 toPos, Sprite? sprite, string sColor)
    {
        if (isMyDead || myActor.IsSpectator()) return;
        DeleteArrrowByPlayerId(actor.Id);
        (dicArrow[actor.Id] = prfb_CheckPointArrow.Make(Node).Get<CheckPointArrowScript>()!).SetImage(actor, sprite, sColor);
        AddCheckPointMiniMap(actor, sprite, toPos, sColor);
        dicTargetPos[actor.Id] = toPos;
    }

    public void DeleteArrrowByPlayerId(string sPlayerId)
    {
        dicTargetPos.Remove(sPlayerId);
        if (dicMiniMapArrow.Remove(sPlayerId, out var mark)) mark.Node.Destroy();
        if (dicArrow.Remove(sPlayerId, out var arrow)) EdgeArrow.FadeAway(arrow.Node, kFades);
    }

    public void DeleteAllArrrow()
    {
        foreach (var arrow in dicArrow.Values) arrow.Node.Destroy();
        foreach (var mark in dicMiniMapArrow.Values) mark.Node.Destroy();
        dicArrow.Clear();
        dicMiniMapArrow.Clear();
        dicTargetPos.Clear();
    }

    protected override void OnCreated() => Instance = this;

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override void OnLateFrame()
    {
        if (dicArrow.Count == 0 || PWGameManager.Instance?.mainPlayer is not { } sRPlayerController || !sRPlayerController.IsAlive()) return;
        var me = sRPlayerController.Node.WorldPosition;
        foreach (var (id, arrow) in dicArrow)
        {
            var target = dicTargetPos[id];
            bool isSeen = EdgeArrow.IsSeen(target, kMargin);
            if (isSeen) arrow.HideArrow();
            else arrow.ShowArrow(EdgeArrow.AngleOf(me, target));
            arrow.Node.WorldPosition = isSeen ? target + new Vector2(0, kLifted) : EdgeArrow.PlaceOf(me, target, sOrbit);
        }
        isMyDead = myActor.GetNumberOfLives() < 1;
        if (isMyDead) DeleteAllArrrow();
    }

    void AddCheckPointMiniMap(Actor actor, Sprite? sprite, Vector2 v3Pos, string sColor)
    {
        if (Scenes.Find<MatchMap>(inactive: true)?.Mark(prfb_CheckPointArrowMiniMap, v3Pos) is { } mark)
            (dicMiniMapArrow[actor.Id] = mark.Get<CheckPointArrowMiniMapScript>()!).SetImage(sprite, actor, sColor);
    }
}
