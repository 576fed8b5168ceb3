using Protocol;
using Protocol.Rooms;

namespace Server.Rooms;

/// <summary>
/// Collects the movements that players report, and creates the position messages that send them to everybody. <see cref="StateHelper"/> describes
/// their format.
/// </summary>
public sealed class PositionBoard(RoomState state)
{
    /// <summary>Entry of an actor that hasn't moved: -1 as a byte.</summary>
    const byte kNotMoved = 0xFF;

    /// <summary>Written before the data of a component. A 0 would stand for a component that is left out.</summary>
    const byte kHasChanged = 1;

    readonly WireWriter mBytes = new();

    /// <summary>Buffer for the data of one component, which never has more than 16 bytes.</summary>
    readonly byte[] mCompData = new byte[16];
    readonly HashSet<Actor> mMoved = [];

    /// <summary>Reads the movements of one actor into its components. Returns false if they can't be read to the end.</summary>
    public bool Take(Actor actor, ref InlineReader reader)
    {
        int highestComp = reader.SByte();
        if (highestComp < 0) return true; // the actor hasn't moved
        for (int k = 0; k <= highestComp; k++)
        {
            if (reader.IsOver) return false;
            bool hasChanged = reader.SByte() > 0;
            if (!hasChanged) continue;
            if (!actor.IndexedComps.TryGetValue(k, out Comp? comp)) return false;
            bool isRead = StateHelper.CompUpdateInline(comp, ref reader);
            if (!isRead) return false;
        }
        mMoved.Add(actor);
        return true;
    }

    /// <summary>True if nobody has moved since the last message.</summary>
    public bool IsStill => mMoved.Count == 0;

    public void Moved(Actor actor) => mMoved.Add(actor);

    /// <summary>Creates a message with the movements since the last one. Clients take each message as a tick, even one without movements.</summary>
    public KeyValues TakeMessage()
    {
        int highestActor = -1; // also sent if nobody has moved
        // An actor that has moved may have been removed since.
        foreach (Actor actor in mMoved)
            if (actor.Index is { } index && state.Indexed[index] == actor) highestActor = Math.Max(highestActor, index);
        mBytes.Clear();
        mBytes.WriteByte((byte)highestActor);
        for (int a = 0; a <= highestActor; a++)
        {
            if (state.Indexed[a] is { } actor && mMoved.Contains(actor)) Write(actor);
            else mBytes.WriteByte(kNotMoved);
        }
        mMoved.Clear();
        return new KeyValues(capacity: 1).PutBytes(StateHelper.MovementsKey, mBytes.Written.ToArray());
    }

    void Write(Actor actor)
    {
        // Components are numbered from 0 and stay as long as their actor, so no number is missing.
        int highestComp = actor.IndexedComps.Count - 1;
        mBytes.WriteByte((byte)highestComp);
        for (int k = 0; k <= highestComp; k++)
        {
            // Each component is sent, whether it has changed or not.
            mBytes.WriteByte(kHasChanged);
            Write(actor.IndexedComps[k]);
        }
    }

    void Write(Comp comp)
    {
        int length = StateHelper.CompSendInline(comp, mCompData, offset: 0);
        mBytes.WriteBytes(mCompData.AsSpan(0, length));
    }
}
