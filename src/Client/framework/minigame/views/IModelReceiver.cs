using Engine;
using Velmora.Bits.SharedAssets;

namespace Velmora.Bits.Minigame.Models
{
    /// <summary>A view that draws a model and follows it until it is closed.</summary>
    public interface IModelReceiver<in T>
    {
        void SetModel(T model);

        void OnClose();
    }
}

namespace Velmora.Bits.Minigame.View
{
    /// <summary>
    /// One part of the mini-game's screen. It may be enabled before it gets its model, and a hidden part may never be enabled at all:
    /// either way it leaves the model's events when the screen closes.
    /// </summary>
    [Element]
    public abstract class MiniGamePart : Component, Models.IModelReceiver<MiniGameModel>
    {
        private MiniGameModel? followed;

        protected MiniGamePart() => AtEnd(OnClose);

        /// <summary>Null before the screen has been given its model.</summary>
        protected MiniGameModel? _model { get; private set; }

        protected static MiniGamesController Controller => MiniGamesController.Instance;

        public void SetModel(MiniGameModel model)
        {
            OnClose();
            _model = followed = model;
            Listen(model, isOn: true);
            OnModelSet(model);
        }

        public virtual void OnClose()
        {
            if (followed is not { } model)
                return;
            followed = null;
            Listen(model, isOn: false);
        }

        /// <summary>Joins or leaves the events, one <see cref="Wire"/> for each.</summary>
        protected abstract void Listen(MiniGameModel model, bool isOn);

        protected virtual void OnModelSet(MiniGameModel model) { }

        /// <summary>A part elsewhere on the screen, for members that a template leaves empty.</summary>
        protected T OnScreen<T>() where T : Component => Node.GetAbove<MiniGameView>()?.Node.GetBelow<T>()
            ?? throw new InvalidOperationException($"The mini-game's screen has no {typeof(T).Name}, which {this} needs.");

        protected static void Wire(ref Action? listeners, Action listener, bool isOn) => listeners = isOn ? listeners + listener : listeners - listener;

        protected static void Wire<T>(ref Action<T>? listeners, Action<T> listener, bool isOn) => listeners = isOn ? listeners + listener : listeners - listener;

        /// <summary>Runs the action after these seconds, unless the screen has been closed by then.</summary>
        protected void After(float seconds, Action action) => Helpers.Timer.Delay(seconds, action, cancel: () => followed == null || !this.IsAlive());

        protected static void Play(string? clip, bool loop = false)
        {
            if (clip != null)
                Controller.SoundsGameAdapter.PlayAudioClip(clip, loop);
        }

        protected static void Silence(string? clip)
        {
            // The program ends all sounds itself.
            if (clip != null && MiniGamesController.IsInitialized && FrameLoop.isRunning)
                Controller.SoundsGameAdapter.StopAudioClip(clip);
        }

        protected static void AskForProgress(MiniGameModel model) =>
            Controller.SendMiniGameGetUserPlanProgressCommand(model.Plan, openPopup: false, VelmoraPopupAddMode.AddToQueueEnd);

        /// <summary>The first line of the assistant, if it is one that the screens of a lost or completed run show too.</summary>
        protected static string? LineForResult(MiniGameModel model) => model.Assistant is [{ openId: "4" } first, ..] ? model.TextOf(first) : null;
    }
}
