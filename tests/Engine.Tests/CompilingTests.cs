using Engine;

namespace Tests;

public class CompilingTests
{
    abstract class Speaker<T> : Component
    {
        protected T? mSaid;

        protected void Say(T words) => mSaid = words;
    }

    /// <summary>A component with what <see cref="ClassCompiler"/> must treat specially: a generic base class, a delegate and a generic method.</summary>
    sealed class Teller : Speaker<string>
    {
        delegate void Told(string words);

        Told? mTold;

        static T Same<T>(T value) => value;

        // Only compiled, never called. It makes use of all members.
        protected override void OnFrame()
        {
            mTold = words => Say(Same(words));
            mTold("Hi");
        }
    }

    /// <summary>If one class of a template failed to compile, those after it wouldn't be compiled ahead either.</summary>
    [Fact]
    public void A_class_can_be_compiled_ahead_whatever_members_it_has() => ClassCompiler.Compile(typeof(Teller));
}
