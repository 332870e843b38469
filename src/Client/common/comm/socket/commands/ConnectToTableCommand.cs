using cardGames;
using cardGames.models;

namespace common.comm;

/// <summary>The answer to the request for a seat. A game derives from it and fills in the handlers.</summary>
public class ConnectToTableCommand : OtherQueueCommand
{
    public enum ConnectToTableAnswers { OK = 0, GameNotFound = 1, AlreadyConnected = 2, AlreadyInMatchMaking = 3, InsufficientFunds = 4 }

    protected override void Handle(MMessage message)
    {
        var answer = (ConnectToTableAnswers)message.GetInt(0);
        LoggerController.Write("C1 returned: " + answer);
        switch (answer)
        {
            case ConnectToTableAnswers.OK:
                HandleStoreBotAvatars();
                break;
            case ConnectToTableAnswers.GameNotFound:
                HandleGameNotFound();
                break;
            case ConnectToTableAnswers.AlreadyConnected when message.Params.Count == 3:
                ModelManager.Instance.LastTableID = message.GetString(1);
                ModelManager.Instance.LastGameID = message.GetString(2);
                HandleAlreadyInGame();
                break;
            case ConnectToTableAnswers.AlreadyInMatchMaking:
                HandleAlreadyInMatchMaking();
                break;
            case ConnectToTableAnswers.InsufficientFunds:
                HandleMissingCoins(message.GetInt(1));
                break;
        }
    }

    /// <summary>The player still sits in a match; its table and game are in the model store by now.</summary>
    protected virtual void HandleAlreadyInGame() { }

    /// <summary>The request was accepted.</summary>
    protected virtual void HandleStoreBotAvatars() { }

    protected virtual void HandleAlreadyInMatchMaking() { }

    protected virtual void HandleGameNotFound() { }

    protected virtual void HandleMissingCoins(int missing)
    {
        var popups = CardGamesPopupManager.Instance;
        if (popups.IsPopupShown)
            popups.HidePopup();
        popups.OfferMissingCoins(missing);
    }
}
