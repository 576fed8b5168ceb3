using Api;
using Client;

namespace VelMora.Core;

/// <summary>The backend has opened the match.</summary>
public delegate void OnMatchStartDel(StartMatchReply matchStartReply);

/// <summary>The backend has closed the match.</summary>
public delegate void OnMatchEndDel(GameEndResponse gameEndResponse);

/// <summary>A call that is kept for later.</summary>
public delegate void GenericAction(params object?[] objArgs);
