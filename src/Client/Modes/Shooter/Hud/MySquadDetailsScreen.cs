/*
 * Waits, late in each frame, until the local player takes part in a running match, then reveals
 * the squad panel and builds one row per squad member. From then on, component updates lead to a
 * check whether the squad is still alive, and once it isn't, the grid gives way to the rank. Two
 * flags that are never reset limit each step to one run per instance. The rows are kept by player
 * id so that they can be refreshed when somebody leaves the room.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>The local player's squad in a battle royale, and its rank once it is eliminated.</summary>
public sealed class MySquadDetailsScreen : ActorCompListener
{
    [Field] Node mSquadNamebg = null!;
    [Field] Node mSquadRankBg = null!;
    [Field] Node mContentGrid = null!;
    [Field] SquadBattleRoyalInfo squadColorInfo = null!;
    [Field] Node mSquadDetails = null!;
    [Field] Label txtSquadRank = null!;
    [Field] Template pfab_SquadDetail = null!;
    [Field] Node m_Content = null!;
    [Field] Graphic imgSqudbg = null!;
    [Field] Label txtSqudName = null!;
    [Field] Image mSign = null!;

    readonly Dictionary<string, SquadDetailScript> dicSquadDetails = [];
    Actor? myActor;
    bool isDisplayedSquadInfo, canShowSquadRank = true;

    static State? Room => GameManager.GetInstance().GameData.State;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        EventManager.AddEventListener<ActorRemovedEventArgs>(OnActorRemoved);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        EventManager.RemoveEventListener<ActorRemovedEventArgs>(OnActorRemoved);
    }

    protected override void OnFirstFrame()
    {
        mSquadDetails.Active = false;
        mSquadNamebg.Active = true;
        mSquadRankBg.Active = false;
        mContentGrid.Active = true;
    }

    protected override void OnLateFrame()
    {
        if (isDisplayedSquadInfo) return;
        myActor = Room.MyPlayer();
        // Until all these conditions hold, the flag stays false and the player is looked up again
        // in the next frame.
        if (myActor is null || myActor.IsSpectator() || !Room.IsMatchRunning()) return;
        mSquadDetails.Active = true;
        isDisplayedSquadInfo = true;
        DisplaySquad();
    }

    protected override void OnActorCompUpdated(ActorCompUpdatedEventArgs e)
    {
        if (e.CompUpdated.Type is not (Types.LIVE or Types.SQUAD_COMP)) return;
        // ShowSquadRank reads myActor, which is sure to be set once the squad is displayed.
        if (isDisplayedSquadInfo && Room.IsMatchRunning()) ShowSquadRank();
    }

    /// <summary>Updates the rows when somebody leaves the room, since that changes none of the components to which a row reacts.</summary>
    void OnActorRemoved(ActorRemovedEventArgs e)
    {
        foreach (var (id, row) in dicSquadDetails) row.UpdateInfos(id);
    }

    void DisplaySquad()
    {
        DisplaySquadName();
        // The local player comes first, and the others follow in reverse order.
        var lastToFirst = (Room.GetMySquadPlayers() ?? []).AsEnumerable().Reverse();
        // True sorts first in descending order, and ties keep their order: A, me, C is reversed to
        // C, me, A and ends as me, C, A.
        foreach (Actor member in lastToFirst.OrderByDescending(member => member.IsMe()))
        {
            var row = pfab_SquadDetail.Make(m_Content).Get<SquadDetailScript>()!;
            row.SetSquadDetail(member, squadColorInfo);
            dicSquadDetails[member.Id] = row;
        }
    }

    void DisplaySquadName()
    {
        squadColorInfo.ShowName(imgSqudbg, txtSqudName, myActor);
        mSign.Sprite = squadColorInfo.SignOf(myActor);
    }

    void ShowSquadRank()
    {
        string? mine = myActor.PlayerIds()?.SquadId;
        if (!canShowSquadRank || Room.IsSquadAlive(mine)) return;
        // The rank is read once, at elimination, so later updates leave the text unchanged.
        canShowSquadRank = false;
        mContentGrid.Active = false;
        mSquadRankBg.Active = true;
        txtSquadRank.Text = $"{ScriptLocalization.Get("YOUR SQUAD RANKED")} <size=75>#{Room.GetSquadRank(mine)}</size>";
    }
}
