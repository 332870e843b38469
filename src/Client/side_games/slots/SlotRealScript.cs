using System.Collections;
using Engine;
using static sideGames.SlotStructureClass;

namespace sideGames;

/// <summary>
/// A reel of a slot machine. Two strips with symbols drawn by chance take turns while it spins; a third one carries the answer of
/// the server, and comes to rest in the window. Heights count upwards from the middle of the window.
/// </summary>
[Element]
public sealed class SlotRealScript : Component
{
    private const int FillerRows = 6;
    private const int AnswerRows = 3;
    private const float FirstRow = 100;
    private const float LowestFiller = -1200;

    private const float WindUpTime = .2f;
    private const float WindUpPull = 1000;
    private const float Acceleration = 18_000;
    private const float FullSpeed = 5_000;

    // A stopping reel sinks a little below its place, and comes up to it.
    private const float StopsFrom = -50;
    private const float StopsBelow = -100;
    private const float StopPace = .15f;

    private static readonly float[] errorPlaces = [-55, 900];

    private Routine? motion;
    private Routine? stopping;
    private bool IsReelMoving;
    private bool KeepMoving;

    /// <summary>The reel has shown an answer, and has not been started since.</summary>
    private bool NotFirstSpin;

    /// <summary>The two strips that take turns.</summary>
    public List<Node> AllReels = [];
    public Node AnswerReel = null!;

    public SoundSource StopSound = null!;

    /// <summary>Units in a second, downwards.</summary>
    public float MoveSpeed { get; private set; }

    /// <summary>Of three reels: there is a symbol on the middle line, not one above and one below it.</summary>
    public bool IsAMiddleStop { get; private set; }

    /// <summary>From 0 at the left.</summary>
    public int MyIndex => Machine.AllReelClasses.IndexOf(this);

    /// <summary>The reel to the right; null for the last one, which reports to the machine.</summary>
    public SlotRealScript? NextSlot => Machine.AllReelClasses.ElementAtOrDefault(MyIndex + 1);

    private SlotGameManager Machine => Node.GetAbove<SlotGameManager>()!;

    private float Pitch => Machine.HasFiveReels ? 198 : 270;

    private float StopPosition => Machine.HasFiveReels ? -102 : IsAMiddleStop ? -30 : -170;

    /// <summary>Fills the strips; none of them shows a symbol twice.</summary>
    public void MakeItems()
    {
        foreach (var strip in AllReels)
        {
            strip.DestroyChildren();
            var names = Machine.AllImagesName.ToList();
            for (var row = 0; row < FillerRows; row++)
            {
                var name = names[Host.Random.Next(names.Count)];
                names.Remove(name);
                AddItem(strip, row, name);
            }
        }
    }

    public void StartSlotMove()
    {
        if (!Machine.IsSpinning)
            return;
        if (NotFirstSpin)
            StackAboveAnswer();
        IsReelMoving = KeepMoving = true;
        MoveSpeed = 0;
        motion?.Stop();
        motion = Run(Move());
    }

    /// <param name="ValueClass">The names of this reel, the top one first.</param>
    public void SetSlotsAnswer(RealValueClass ValueClass)
    {
        var machine = Machine;
        var names = ValueClass.ReelValues;
        IsAMiddleStop = !machine.HasFiveReels && names[1] != SlotGameManager.Between;
        if (IsAMiddleStop)
            names = [Filler(), names[1], Filler()];
        else if (!machine.HasFiveReels)
            names = [names[0], names[2], Filler()];
        AnswerReel.DestroyChildren();
        for (var row = 0; row < AnswerRows; row++)
            AddItem(AnswerReel, row, names[row]);

        string Filler() => machine.AllImagesName[Host.Random.Next(1, machine.AllImagesName.Count - 1)];
    }

    public void StopSlots()
    {
        KeepMoving = false;
        stopping?.Stop();
        stopping = Run(Settle());
    }

    /// <summary>Stops at once.</summary>
    /// <param name="isError">True leaves the answer out of sight, because there is none.</param>
    public void StopRealError(bool isError)
    {
        KeepMoving = false;
        MoveSpeed = 0;
        if (isError)
        {
            SetHeight(AllReels[0], errorPlaces[0]);
            StackOn(AllReels[1], AllReels[0]);
            SetHeight(AnswerReel, errorPlaces[1]);
            // Or the next spin would begin with the strips above that place.
            NotFirstSpin = IsReelMoving = false;
        }
        else
        {
            SetHeight(AnswerReel, StopPosition);
            StackAboveAnswer();
            StopSound.Stop();
            NotFirstSpin = true;
            if (NextSlot == null)
                Machine.SlotStopped();
        }
        StopRoutines();
    }

    /// <param name="LineNumber">The line that pays, from 0.</param>
    /// <param name="ItemIndex">The row of this reel's answer that the line crosses.</param>
    public void ShowWinItemAnimation(int LineNumber, int ItemIndex)
    {
        var isCrossed = Machine.HasFiveReels || LineNumber switch
        {
            0 => IsAMiddleStop,
            1 or 2 => !IsAMiddleStop,
            3 or 4 => IsAMiddleStop == (MyIndex == 1),
            _ => false,
        };
        if (isCrossed)
            AnswerReel.Children[ItemIndex].Get<SlotItemScript>()!.PlayWinAnimation();
    }

    /// <summary>Follows the motion within the same frame, so that even a long one shows no gap.</summary>
    protected override void OnLateUpdate()
    {
        if (!IsReelMoving)
            return;
        for (var index = 0; index < AllReels.Count; index++)
        {
            if (HeightOf(AllReels[index]) < LowestFiller)
                StackOn(AllReels[index], AllReels[1 - index]);
        }
    }

    private static float HeightOf(Node strip) => -strip.Y;

    private static void SetHeight(Node strip, float height) => strip.Y = -height;

    private static void StackOn(Node upper, Node lower) => SetHeight(upper, HeightOf(lower) + (upper.Height + lower.Height) / 2);

    private void StackAboveAnswer()
    {
        StackOn(AllReels[0], AnswerReel);
        StackOn(AllReels[1], AllReels[0]);
    }

    private void AddItem(Node strip, int row, string name)
    {
        var item = Machine.SlotItem.Open<SlotItemScript>(strip);
        item.Node.Name = name;
        item.Node.Y = FirstRow + Pitch * row;
        item.SetSlotItemImage(name);
    }

    private void Scroll(bool withAnswer)
    {
        var way = MoveSpeed * (float)Host.Time.GameStep;
        foreach (var strip in AllReels)
            strip.Y += way;
        if (withAnswer && NotFirstSpin)
            AnswerReel.Y += way;
    }

    private IEnumerator Move()
    {
        for (double time = 0; time < WindUpTime && KeepMoving; time += Host.Time.GameStep)
        {
            MoveSpeed -= WindUpPull * (float)Host.Time.GameStep;
            Scroll(withAnswer: true);
            yield return null;
        }
        while (MoveSpeed < FullSpeed && KeepMoving)
        {
            MoveSpeed += Acceleration * (float)Host.Time.GameStep;
            Scroll(withAnswer: true);
            yield return null;
        }
        if (!KeepMoving)
            yield break;
        MoveSpeed = FullSpeed;
        if (NotFirstSpin)
        {
            SetHeight(AnswerReel, 800);
            AnswerReel.DestroyChildren();
            NotFirstSpin = false;
        }
        if (NextSlot == null)
            Machine.StopSlots();
        while (KeepMoving)
        {
            Scroll(withAnswer: false);
            yield return null;
        }
    }

    private IEnumerator Settle()
    {
        var place = StopPosition;
        SetHeight(AnswerReel, place + StopsFrom);
        StackAboveAnswer();
        while (HeightOf(AnswerReel) > place + StopsBelow)
            yield return Sink(1);
        while (HeightOf(AnswerReel) < place)
            yield return Sink(-1);
        StopSound.Play();
        if (NextSlot == null)
            Machine.PlayRunSound(false);
        SetHeight(AnswerReel, place);
        StackAboveAnswer();
        MoveSpeed = 0;
        NotFirstSpin = true;
        IsReelMoving = false;
        if (Machine.DefaultWaitTime > 0)
            yield return Wait.Seconds(Machine.DefaultWaitTime);
        if (NextSlot != null)
            NextSlot.StopSlots();
        else
            Machine.SlotStopped();

        object? Sink(int direction)
        {
            SetHeight(AnswerReel, HeightOf(AnswerReel) - direction * StopPace * MoveSpeed * (float)Host.Time.GameStep);
            StackAboveAnswer();
            return null;
        }
    }
}
