using Api;
using Client;

namespace VelMora.Core;

/// <summary>Called when the backend has registered the start of a match.</summary>
public delegate void OnMatchStartDel(StartMatchReply matchStartReply);

/// <summary>Called when the backend has confirmed the end of a match.</summary>
public delegate void OnMatchEndDel(GameEndResponse gameEndResponse);

/// <summary>A call that is stored and made later.</summary>
public delegate void GenericAction(params object?[] objArgs);
