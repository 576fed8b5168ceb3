/*
 * Declares the signatures for the callbacks of IGameSessionManager, which GameLobbyManager
 * invokes; the parameterless one carries no data, so several notifications share it.
 */
using Protocol.Rooms;

namespace QZ.Game;

public delegate void OnLobbyPlayerJoinedDel(string playerId);
public delegate void OnLobbyPlayerLeftDel(string playerId);
public delegate void OnLobbyStateUpdatedDel();
public delegate void OnLatencyUpdatedDel(int latency);
public delegate void OnDisconnectedDel(Client.DisconnectionReason reason);
public delegate void OnChatMsgReceivedDel(Client.NewChatEvent message);
public delegate void OnAnimationChangedDel(AnimationData animation);
