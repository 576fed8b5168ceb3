using Protocol.Rooms;

namespace Client;

/// <summary>What the wireless opens with.</summary>
/// <param name="checkIfCanTalkFunc">Whether somebody may talk now who is alive or not, and watches or not.</param>
public sealed record VoiceChatUIInitArgs(string playerId, List<IPlayer>? players, Func<bool, bool, bool> checkIfCanTalkFunc,
    VoiceChatButtonGrpInitArgs voiceChatButtonGrpInitArgs, string header, string desc);
