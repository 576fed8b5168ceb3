/*
 * Names the states of a weapon; Idle is the default value.
 */
using System.Numerics;
using Engine;
using Maps;

namespace Arena;

public enum WeaponState { Idle, Start, DelayBeforeUse, Use, BetweenUses, ReloadNeeded, ReloadStart, Reload, ReloadStop, Interrupted, OutOfAmmo }
