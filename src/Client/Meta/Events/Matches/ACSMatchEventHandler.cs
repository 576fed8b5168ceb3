using Protocol.Rooms;

namespace Client;

/// <summary>Reports the matches of actor-component rooms to the backend.</summary>
public sealed class ACSMatchEventHandler : ServerMatchEventHandler
{
    public ACSMatchEventHandler(AcsEventSystem acsEventSystem, Func<IGameMatchHandler> getMatchHandler,
        GameManager gameManager, Action<GameEndResponse> gameEndCallback)
        : base(getMatchHandler, gameManager, gameEndCallback) => acsEventSystem.ActorCompAdded += OnActorCompAdded;

    void OnActorCompAdded(object? sender, ActorCompAddedEventArgs args)
    {
        if (args.CompAdded is not { Type: Types.CUSTOM_DATA, Data: CustomData data }) return;
        switch (args.CompAdded.Id)
        {
            case Ids.MATCH_START or Ids.CUSTOM_DATA_MATCH_REJOIN:
                var settings = gameManager.GameData.State.GeneralSettings();
                if (IsPlaying)
                    HandleMatchStart(new PlayerMatchStartStats(data.sfsObj).stats,
                        (int)gameManager.GameData.Mode, settings?.eventId ?? "", settings?.MatchId ?? "");
                break;
            case Ids.MATCH_END or Ids.MATCH_LEAVE_MIDGAME:
                // Players who have left early or are dead are reported like all others. The server learns from the room whether they quit.
                if (IsPlaying) HandleMatchEnd(new PlayerMatchEndStats(data.sfsObj).stats, didQuit: false, isAlive: true);
                QZ_GameEventHandler.Instance().OnServerMissionStatUpdated?.Invoke(ConditionValues.ConvertToValue(data.sfsObj));
                break;
        }
    }
}
