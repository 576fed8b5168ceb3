using Protocol.Rooms;

namespace Client;

/// <summary>Content of the voice panel.</summary>
/// <param name="checkIfCanTalkFunc">Returns whether a player may talk. Receives whether they are alive, and whether they are a spectator.</param>
public sealed record VoiceChatUIInitArgs(string playerId, List<IPlayer>? players, Func<bool, bool, bool> checkIfCanTalkFunc,
    VoiceChatButtonGrpInitArgs voiceChatButtonGrpInitArgs, string header, string desc);
