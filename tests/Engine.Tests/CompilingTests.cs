using Engine;

namespace Tests;

public class CompilingTests
{
    abstract class Speaker<T> : Component
    {
        protected T? mSaid;

        protected void Say(T words) => mSaid = words;
    }

    sealed class Teller : Speaker<string>
    {
        delegate void Told(string words);

        Told? mTold;

        static T Same<T>(T value) => value;

        protected override void OnFrame() => mTold = words => mTold?.Invoke(Same(words));
    }

    /// <summary>A class whose code can't be compiled ahead would keep all after it from it.</summary>
    [Fact]
    public void A_class_can_be_compiled_ahead_whatever_lies_in_it() => ClassCompiler.Compile(typeof(Teller));
}
